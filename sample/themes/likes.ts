import type { PageLink } from '../../src/config/pageTable.ts'
import { DAY, minuteText, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { chip, goodsBeside, hubTabs, sponsorsOf } from '../records/campaigns.ts'
import { FRIENDS, type Friend } from '../records/friends.ts'
import { prizes, wonPrize } from '../records/prizes.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { qrCode } from '../qrCodes.ts'
import { merchantOf } from './backOffice.ts'
import { drawPoster } from './posters.ts'

interface Entrant {
  friend: Friend
  /** Unix seconds. */
  likes: { friend: Friend; time: number }[]
}

interface Contest {
  id: number
  title: string
  motif: string
  start_time: number
  end_time: number
  /** 1 prizes by place, 2 by likes. */
  type: 1 | 2
  /** People have to follow the operator's account first. */
  isForFollowers: boolean
  /** People say where they are as they join. */
  isLocal: boolean
  /** Whoever joins is looked at first. */
  isReviewed: boolean
  applicants: { friend: Friend; time: number }[]
  entrants: Entrant[]
  /** `prize` is a place in `PRIZES`. */
  winners: { friend: Friend; prize: number; time: number }[]
  looks: number
  forwards: number
}

/** Nobody gives any after the end, and none to himself. */
const likesUntil = (end: number, count: number, entrant?: Friend) =>
  FRIENDS.filter((friend) => friend !== entrant)
    .slice(0, count)
    .map((friend, place) => ({ friend, time: Math.min(end, now()) - place * 900 }))

const createContest = (id: number, given: Partial<Contest>, end_time = now() + 3 * DAY): Contest => ({
  id,
  title: '晒出你的城市周末',
  motif: '📸🌇',
  type: 2,
  isForFollowers: false,
  isLocal: false,
  isReviewed: false,
  applicants: [],
  start_time: now() - 2 * DAY,
  end_time,
  entrants: FRIENDS.slice(0, 5).map((friend, place) => ({
    friend,
    likes: likesUntil(end_time, 22 - place * 5, friend),
  })),
  winners: [],
  looks: 1286,
  forwards: 94,
  ...given,
})

export const contests = themeMemory(() => [
  createContest(1, { isLocal: true }),
  createContest(2, { title: '秋日桂花摄影赛', motif: '🌼📷', type: 1 }, now() - DAY),
  createContest(3, { title: '公众号粉丝专场', motif: '🎁', isForFollowers: true }),
  createContest(4, { title: '最美阳台评选', motif: '🪴🏡', isReviewed: true }),
])

/** Who has been shown the account: the sample takes him for a follower from then on. */
const shown = themeMemory(() => new Set<number | undefined>())

const find = ({ shop, params }: Call) => {
  const contest = contests(shop).find(({ id }) => String(id) === params.praise_id)
  if (!contest) throw new Refusal('没有找到这个活动')
  return contest
}

/** For the first places, or for whoever has so many likes, while there are any. */
const PRIZES = [
  { name: '西湖游船双人票', motif: '🚤', price: '128.00', bus_id: 4, likes: 60, count: 5 },
  { name: '桂花龙井礼盒', motif: '🍵🎁', price: '98.00', bus_id: 7, likes: 40, count: 15 },
  { name: '手冲咖啡体验课', motif: '☕', price: '68.00', bus_id: 2, likes: 20, count: 25 },
]
const SPONSORS = PRIZES.map(({ bus_id }) => bus_id)

const rankingOf = ({ entrants }: Contest) =>
  [...entrants].sort((one, other) => other.likes.length - one.likes.length)

const leftOf = ({ winners }: Contest, place: number) =>
  PRIZES[place].count - winners.filter(({ prize }) => prize === place).length

/** Who has earned a prize by now, and since when. */
const earnedBy = (contest: Contest, place: number) => {
  const { type, entrants, end_time } = contest
  if (type === 1)
    return end_time > now()
      ? []
      : rankingOf(contest)
          .slice(place, place + 1)
          .map(({ friend }) => ({ friend, time: end_time }))
  // The newest like comes first.
  return entrants.flatMap(({ friend, likes }) => {
    const last = likes.at(-PRIZES[place].likes)
    return last ? [{ friend, time: last.time }] : []
  })
}

const award = (shop: Shop, contest: Contest) => {
  for (const [prize, { name, bus_id }] of PRIZES.entries())
    for (const { friend, time } of earnedBy(contest, prize)) {
      const id = [contest.id, prize, friend.user_id].join('-')
      if (!leftOf(contest, prize) || prizes(shop).some((one) => one.id === id)) continue
      contest.winners.push({ friend, prize, time })
      prizes(shop).push({ id, name, isUsed: false, bus_id, end_time: time + 30 * DAY })
    }
}

const REVIEW = 600

const admit = ({ applicants, entrants }: Contest) => {
  while (applicants.length && applicants[0].time <= now() - REVIEW)
    entrants.push({ friend: applicants.shift()!.friend, likes: [] })
}

const PHOTO_GROUP = {
  headimg: [{ file_path: qrCode('shiguang-photo') }],
  title: '城市摄影群',
  des: '每周一个主题，晒图有礼',
  community_type: 1,
}

const detail = (call: Call) => {
  const contest = find(call)
  const { shop, user } = call
  contest.looks += 1
  const followers = shown(shop)
  const isFollower = !contest.isForFollowers || followers.has(user?.user_id)
  if (contest.isForFollowers) followers.add(user?.user_id)
  return {
    title: contest.title,
    start_time: contest.start_time,
    end_time: contest.end_time,
    type: contest.type,
    praise_img: banner(contest),
    look_num: contest.looks,
    forward_num: contest.forwards,
    prize: PRIZES.map(({ name, motif, price, bus_id, likes }, place) => ({
      title: name,
      prize_money: price,
      image: picture(motif),
      bus_name: merchantOf(shop, bus_id).name,
      number: place + 1,
      praise_num: likes,
      prize_num: leftOf(contest, place),
    })),
    community: contest.isForFollowers ? '' : [PHOTO_GROUP],
    goods: goodsBeside(shop),
    content: '<p>1. 报名后把页面分享给朋友，请他们为你点赞。</p><p>2. 每人可以为每位参与者点赞一次。</p>',
    is_subscribe: contest.isForFollowers ? 1 : 0,
    have_in_wechat: isFollower ? 1 : 2,
    user_group: contest.isLocal ? 5 : 1,
  }
}

const dataOf = ({ friend, likes }: Entrant) => ({ ...friend, praise_num: likes.length })

const entryOf = (call: Call) => {
  const entrant = find(call).entrants.find(({ friend }) => String(friend.user_id) === call.params.referee_id)
  if (!entrant) return { user_data: null, help_data: '', is_help: false }
  return {
    user_data: dataOf(entrant),
    help_data: entrant.likes.map(({ friend, time }) => ({ ...friend, create_time: minuteText(time) })),
    is_help: entrant.likes.some(({ friend }) => friend.user_id === call.user?.user_id),
  }
}

const needRunning = ({ start_time, end_time }: Contest) => {
  if (start_time > now()) throw new Refusal('活动还没有开始')
  if (end_time <= now()) throw new Refusal('活动已经结束')
}

const friendOf = (call: Call): Friend => {
  const { user_id, nickName, avatarUrl } = needUser(call)
  return { user_id, nickName, avatarUrl }
}

const banner = ({ motif }: Contest) => picture(motif, { width: 750, height: 420, banner: true })

/** What this person has won: each prize has a number in its contest. */
const wonIn = ({ shop, user }: Call, { id }: Contest) =>
  PRIZES.flatMap((_, k) => {
    const prize = prizes(shop).find((one) => one.id === [id, k, user?.user_id].join('-'))
    return prize ? [wonPrize(prize, { h: id, k, j: user!.user_id })] : []
  })

const hubItem = (call: Call, contest: Contest) => {
  const { id, title, end_time: end, entrants } = contest
  const won = wonIn(call, contest)
  const state = end > now() ? chip('进行中', 'open') : chip('已结束', 'over')
  return {
    to_path: won.length
      ? `pages/subPages/drawlotter/detail/newDetail?type=2&praise_id=${id}`
      : `pages/subPages/fabulous/index?praise_id=${id}`,
    type: 2,
    cover: picture(contest.motif),
    title,
    price: '294.00',
    num: `${entrants.length}人参与`,
    sub_title: contest.type === 1 ? '按名次领奖' : '集满就领奖',
    status_text: won.length ? [chip('已中奖', 'won')] : [state],
    stores: sponsorsOf(call, SPONSORS),
  }
}

const contestOf = (shop: Shop, id: number): PageLink =>
  `pages/subPages/fabulous/index?praise_id=${contests(shop)[id].id}`

/** People collect likes from their friends. */
export default {
  routes: {
    'praise.Praise/detail': detail,
    'praise.Praise/praiseJoinInfo': entryOf,
    'praise.Praise/joinUser': (call) => {
      const contest = find(call)
      const rows = contest.entrants.map(dataOf)
      return { join_count: rows.length, join_data: rows, order_lists: rankingOf(contest).map(dataOf) }
    },
    'praise.Praise/hasPrizeUser': (call) => {
      const newestFirst = [...find(call).winners].sort((one, other) => other.time - one.time)
      const rows = newestFirst.map(({ friend, time }) => ({ ...friend, create_time: minuteText(time) }))
      return pageOf(rows, { ...call.params, listRow: call.params.list_rows })
    },
    'praise.Praise/join': (call) => {
      const [contest, friend] = [find(call), friendOf(call)]
      needRunning(contest)
      if (contest.isLocal && !Number(call.params.lat)) throw new Refusal('仅限本地用户参与')
      if (contest.entrants.some((one) => one.friend.user_id === friend.user_id))
        throw new Refusal('您已经参与了')
      if (contest.applicants.some((one) => one.friend.user_id === friend.user_id))
        throw new Refusal('您已经报名，正在审核')
      if (contest.isReviewed) contest.applicants.push({ friend, time: now() })
      else contest.entrants.push({ friend, likes: [] })
      return new Done('参与成功')
    },
    'praise.Praise/praise': (call) => {
      const [contest, friend] = [find(call), friendOf(call)]
      needRunning(contest)
      const entrant = contest.entrants.find((one) => String(one.friend.user_id) === call.params.referee_id)
      if (!entrant) throw new Refusal('TA还没有参与活动')
      if (entrant.likes.some((one) => one.friend.user_id === friend.user_id))
        throw new Refusal('不能重复点赞')
      entrant.likes.unshift({ friend, time: now() })
      return new Done('点赞成功')
    },
    'praise.Praise/forward': (call) => {
      find(call).forwards += 1
      return new Done('')
    },
    'praise.Praise/lists': (call) =>
      pageOf(
        contests(call.shop).map((contest) => hubItem(call, contest)),
        call.params,
      ),
    'praise.Praise/prizeDetail': (call) => {
      needUser(call)
      const contest = find(call)
      const { title } = contest
      return {
        detail: { cover: banner(contest), tips: '集赞', title, price: '294.00' },
        prize: wonIn(call, contest),
      }
    },
    'praise.Praise/poster': (call) => {
      const { id, title, motif } = find(call)
      return drawPoster(call, {
        pictures: [picture(motif)],
        title,
        page: `pages/subPages/fabulous/index?praise_id=${id}`,
        entry: ['fabulou', `a=${id}&b=${call.user?.user_id ?? ''}`],
      })
    },
  },
  compose(shop) {
    shop.homeIcons.push({ sort: 32, title: '点赞有礼', motif: '👍', tone: 20, route: contestOf(shop, 0) })
    hubTabs(shop).push({ key: 'praise', value: '集赞', api: 'praise.Praise/lists', sort: 2 })
  },
  pass(shop) {
    for (const contest of contests(shop)) {
      admit(contest)
      award(shop, contest)
    }
  },
  history: (shop) => {
    const [, photos] = contests(shop)
    const { user_id, nickName, avatarUrl } = shop.users[0]
    photos.entrants.push({ friend: { user_id, nickName, avatarUrl }, likes: likesUntil(photos.end_time, 19) })
  },
} satisfies Theme
