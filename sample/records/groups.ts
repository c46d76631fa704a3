import { DAY, HOUR, MINUTE, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory } from '../theme.ts'
import { FRIENDS, type Friend } from './friends.ts'
import type { Listing } from './goods.ts'

export interface Member extends Friend {
  order_id: number
  /** Unix seconds. */
  joined: number
}

/** People who buy something together. */
export interface Group {
  id: number
  goods_id: number
  size: number
  /** Whoever has opened it comes first. */
  members: Member[]
  /** Unix seconds. */
  over_time: number
}

/** Members of the groups that are under way for each of the goods. */
const BEGUN = [FRIENDS.slice(0, 2), FRIENDS.slice(1, 2), FRIENDS.slice(2, 4)]

const FIRST = 7001

const createGroup = (place: number, { goods, more }: Listing, members: Friend[], hours: number): Group => ({
  id: FIRST + place,
  members: members.map((one, index) => ({
    user_id: one.user_id,
    nickName: one.nickName,
    avatarUrl: one.avatarUrl,
    order_id: 8001 + place * 10 + index,
    joined: now() - (members.length - index) * 20 * MINUTE,
  })),
  goods_id: Number(goods.goods_id),
  size: Number(more.groupData?.join_num),
  over_time: now() + Math.round(hours * HOUR),
})

/** The groups of every goods that is sold to groups. */
export const groups = themeMemory(({ goods }) =>
  goods
    .filter(({ more }) => more.groupData?.is_show_groups)
    .flatMap((listing) => BEGUN.map((members, index) => ({ listing, members, hours: 1.1 + index * 1.5 })))
    .map(({ listing, members, hours }, place) => createGroup(place, listing, members, hours)),
)

/** Whoever has paid for goods of a group waits a day for the others. */
export const openGroup = (
  shop: Shop,
  listing: Listing,
  order_id: number,
  founder: Friend,
  joined = now(),
) => {
  const all = groups(shop)
  const group = { ...createGroup(all.length, listing, [founder], 0), over_time: joined + DAY }
  group.members[0].order_id = order_id
  group.members[0].joined = joined
  all.push(group)
  return group
}

const IN_GROUP = 2

export const isInGroup = ({ order_type: kind }: { order_type: number }) => kind === IN_GROUP

export const missingOf = ({ size, members }: Group) => size - members.length

export type GroupState = 'waiting' | 'complete' | 'failed'

export const stateOf = (group: Group): GroupState => {
  if (missingOf(group) <= 0) return 'complete'
  return group.over_time > now() ? 'waiting' : 'failed'
}

/** The group that a paid order belongs to. */
export const groupOf = (shop: Shop, { order_id: id }: { order_id: number }) =>
  groups(shop).find(({ members }) => members.some(({ order_id }) => order_id === id))

/** Nobody opens a group once the campaign is over. */
export const needGroups = ({ more: { groupData: campaign } }: Listing) => {
  if (!(Number(campaign?.stime) <= now() && now() < Number(campaign?.etime)))
    throw new Refusal('拼团活动未开始或已结束')
}

/** The group that somebody wants to join, as long as there is room for him. */
export const groupToJoin = (shop: Shop, id: string, goodsId: string, userId: number) => {
  const group = groups(shop).find((one) => String(one.id) === id && String(one.goods_id) === goodsId)
  if (!group || stateOf(group) !== 'waiting') throw new Refusal('这个团已经结束，去看看别的团吧')
  if (group.members.some(({ user_id }) => user_id === userId)) throw new Refusal('您已经在这个团里了')
  return group
}

/** Whoever has his money back while they wait is one less. */
export const leaveGroup = (shop: Shop, order: { order_id: number }) => {
  const group = groupOf(shop, order)
  if (!group || stateOf(group) !== 'waiting') return
  group.members = group.members.filter(({ order_id: id }) => id !== order.order_id)
  if (!group.members.length) group.over_time = now()
}

/** Those that still wait for others. */
export const openGroups = (shop: Shop, goodsId: unknown) =>
  groups(shop).filter((group) => String(group.goods_id) === String(goodsId) && stateOf(group) === 'waiting')
