/*
 * Lets a group of friends fill a red packet together: one user opens a group for an activity,
 * others join until its size is reached, and then a member can take one share as a coupon. Groups
 * sit in the memory that packetGroups keeps for a shop, and the routes change them in place. A
 * member's position in the group picks the amount, so joining order decides the payout. Simulated
 * friends are added when a group is looked at, not by a timer.
 */
import { DAY, dayOf, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { createUserCoupon } from '../records/coupons.ts'
import type { User } from '../records/user.ts'
import { needUser, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

const RULES = `<p>1. 开团后 24 小时内邀请好友加入，人数集齐即可领取。</p>
<p>2. 每位成员可领取一份，红包可在全城合作商家使用。</p><p>3. 到期未集齐的团自动结束，可以重新开团。</p>`

/**
 * Groups hold these very objects and ownGroup compares them by identity, so a copied activity
 * would no longer match. A size needs an entry in shares with as many amounts.
 */
export const ACTIVITIES = [
  {
    id: 1,
    type: 20,
    money: '8.80',
    least: '50.00',
    size: 2,
    available_type: 20,
    available_time: 7,
    use_rule: RULES,
  },
  {
    id: 2,
    type: 10,
    money: '20.00',
    least: '0.00',
    size: 3,
    available_type: 30,
    available_time: 15,
    use_rule: RULES,
  },
]

type Friend = Pick<User, 'user_id' | 'avatarUrl' | 'nickName'>

interface Group {
  id: number
  activity: (typeof ACTIVITIES)[number]
  /**
   * Only ever appended to: the first is the opener, and the index picks the share.
   */
  members: Friend[]
  /** Unix seconds. */
  start: number
  /**
   * The group has ended as soon as now() reaches this value, not a second later.
   */
  over_time: number
  takenBy: Set<number>
}

export const packetGroups = themeMemory(() => ({
  groups: [] as Group[],
  /** Friends join by themselves a little after a group has been opened. */
  hasFriends: false,
}))

const FRIENDS: Friend[] = [
  { user_id: 901, nickName: '橙子不酸', avatarUrl: picture('👩‍🦰', { tone: 30 }) },
  { user_id: 902, nickName: '运河边的老陈', avatarUrl: picture('👴', { tone: 120 }) },
]

/**
 * Keyed by group size, then by place in the group. For size 3 the amounts add up to the activity's
 * 20.00, while for size 2 both members get the full 8.80.
 */
const shares: Record<number, string[]> = { 2: ['8.80', '8.80'], 3: ['9.10', '4.30', '6.60'] }

const missingOf = ({ activity, members }: Group) => activity.size - members.length

const findGroup = ({ shop }: Call, id: string) => {
  const group = packetGroups(shop).groups.find((one) => String(one.id) === id)
  if (!group) throw new Refusal('红包团不存在')
  return group
}

/** The newest group stands first. */
export const openGroup = (
  shop: Call['shop'],
  activity: Group['activity'],
  { user_id, avatarUrl, nickName }: Friend,
) => {
  const { groups } = packetGroups(shop)
  const start = now()
  const members = [{ user_id, avatarUrl, nickName }]
  // Counts up from 501 and stays unique only because no group is ever removed from the list.
  const id = 501 + groups.length
  groups.unshift({ id, activity, members, start, over_time: start + DAY, takenBy: new Set() })
}

/** Everybody opens one a day. */
const ownGroup = (
  shop: Call['shop'],
  activity: Group['activity'],
  { user_id: id }: Pick<Friend, 'user_id'>,
) =>
  packetGroups(shop).groups.find(
    (one) => one.activity === activity && one.members[0].user_id === id && one.over_time > now(),
  )

/**
 * One friend is due for each 15 seconds since the start: none at 14, the first at 15, both at 30.
 * Repeated calls add nobody twice, and a group of two is full after the first.
 */
const letFriendsJoin = (group: Group) => {
  const came = Math.floor((now() - group.start) / 15)
  for (const friend of FRIENDS.slice(0, came)) {
    const isIn = group.members.some(({ user_id: id }) => id === friend.user_id)
    if (!isIn && missingOf(group) > 0) group.members.push(friend)
  }
}

const show = (call: Call) => {
  // Strangers may look; whoever takes part logs in.
  const id = call.user?.user_id ?? 0
  const { params, shop } = call
  const { hasFriends } = packetGroups(shop)
  const activity = ACTIVITIES.find((one) => String(one.id) === (params.active_id ?? '1')) ?? ACTIVITIES[0]
  const own = ownGroup(shop, activity, { user_id: id })
  // A group asked for by id wins over the user's own, and its activity then replaces the one from
  // active_id.
  const group = params.bonus_id ? findGroup(call, params.bonus_id) : own
  if (!group) return { id: activity.id, code: 1, activity_data: activity }
  // Has to run before the counting below, or the reply would miss friends who are due by now.
  if (hasFriends) letFriendsJoin(group)
  const last_num = missingOf(group)
  const isIn = group.members.some((one) => one.user_id === id)
  // For code, having taken the share outranks membership. For status, the end outranks the count,
  // so a full group past its time shows 3 rather than 2.
  return {
    id: group.id,
    activity_id: group.activity.id,
    code: group.takenBy.has(id) ? 4 : isIn ? 2 : 3,
    join_user: group.members.map((one, place) => ({ ...one, money: shares[group.activity.size][place] })),
    last_num,
    over_time: group.over_time,
    status: group.over_time <= now() ? 3 : last_num ? 1 : 2,
    activity_data: group.activity,
  }
}

const SUCCESSES = [
  ['👩', '阿芷 刚刚领到了 8.8 元红包'],
  ['🧔', '文三路吃货 和好友瓜分了 20 元'],
  ['👧', '每天早睡 刚刚领到了 8.8 元红包'],
]

/** Red packets that friends get together. */
export default {
  routes: {
    'redenvelopes.Redenvelopes/redEnvelopesShowData': show,
    'redenvelopes.Redenvelopes/openRedEnvelopesGroup': (call) => {
      const user = needUser(call)
      const activity = ACTIVITIES.find(({ id }) => String(id) === call.params.active_id)
      if (!activity) throw new Refusal('活动不存在或已结束')
      if (ownGroup(call.shop, activity, user)) throw new Refusal('您已经开过团了，快邀请好友加入吧')
      openGroup(call.shop, activity, user)
      return null
    },
    'redenvelopes.Redenvelopes/joinRedEnvelopesGroup': (call) => {
      const { user_id, avatarUrl, nickName } = needUser(call)
      const group = findGroup(call, call.params.bonus_id)
      if (group.members.some(({ user_id: id }) => id === user_id)) throw new Refusal('您已在团中')
      if (missingOf(group) <= 0) throw new Refusal('来晚了，人数已集齐')
      if (group.over_time <= now()) throw new Refusal('这个团已经结束，去开一个新的吧')
      group.members.push({ user_id, avatarUrl, nickName })
      return null
    },
    'redenvelopes.Redenvelopes/userReceiveRedEnvelopes': (call) => {
      const user = needUser(call)
      const group = findGroup(call, call.params.bonus_id)
      const place = group.members.findIndex(({ user_id: id }) => id === user.user_id)
      // An outsider has place -1 and gets the same refusal as a member of an unfilled group.
      if (place < 0 || missingOf(group) > 0) throw new Refusal('好友还没有集齐')
      if (group.takenBy.has(user.user_id)) throw new Refusal('您已领取过该红包')
      group.takenBy.add(user.user_id)
      const { size, least, available_type: kind, available_time: days } = group.activity
      // Kind 20 is valid from today, any other from tomorrow. The term ends one second before the
      // next day begins, so 7 days from day 0 run through day 6.
      const from = dayOf() + (kind === 20 ? 0 : DAY)
      const term = { stime: String(from), etime: String(from + days * DAY - 1) }
      const packet = {
        name: '好友红包',
        reduce_price: shares[size][place],
        coupon_type: '',
        rule: Number(least) ? 0 : 1,
        rule_min_money: least,
        bonus_id: group.id,
      }
      call.shop.userCoupons.unshift(createUserCoupon(user, { ...packet, ...term }))
      return null
    },
    'redenvelopes.Redenvelopes/barrage': () =>
      SUCCESSES.map(([motif, text]) => ({ avatarUrl: picture(motif, { width: 96, height: 96 }), text })),
  },
  // The opener is also the first simulated friend and is skipped as already in. After 30 seconds
  // the second one joins, which leaves one of the three places open.
  history(shop) {
    packetGroups(shop).hasFriends = true
    openGroup(shop, ACTIVITIES[1], FRIENDS[0])
  },
} satisfies Theme
