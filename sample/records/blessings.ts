import { DAY, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory } from '../theme.ts'
import { prizes } from './prizes.ts'
import type { User } from './user.ts'

/** People draw cards, give doubles to friends, and win with a complete set. */

type Kind = [word: string, description: string]

export interface Campaign {
  blessing_id: number
  title: string
  motif: string
  start_time: number
  end_time: number
  kinds: Kind[]
  prize: { title: string; motif: string; price: string; bus_id: number; num: number; about: string }
  winners: Pick<User, 'nickName' | 'avatarUrl'>[]
  /** By the id of whoever holds them. */
  hands: Map<number, Hand>
  gifts: Gift[]
  looks: number
  forwards: number
  /** People have to follow the operator's account first. */
  isForFollowers: boolean
}

interface Hand {
  /** How many of each kind. */
  cards: number[]
  drawn: number
  draws: number
  /** Doubles that may still be given away. */
  gives: number
  helpers: Set<number>
  hasWon: boolean
}

/** A double on its way to a friend. */
interface Gift {
  kind: number
  from: number
  takenBy?: number
}

/** Which kind comes next, the same for everybody: a double first, the rare one last. */
const ORDER = [0, 0, 1, 2, 1, 3, 4]

const SPRING: Kind[] = [
  ['团圆', '一家人围着一张桌子'],
  ['平安', '出门有人等，回家有盏灯'],
  ['顺遂', '想做的事，都有好结果'],
  ['康健', '吃得香，睡得好'],
  ['如意', '每一天都有小小的惊喜'],
]

const DISHES = '礼盒里有八道菜：四道冷菜，三道热菜，一锅汤。回家加热就能上桌。'

const createCampaign = (blessing_id: number, given: Partial<Campaign>): Campaign => ({
  blessing_id,
  title: '新春集福卡，赢年夜饭礼盒',
  motif: '🧧🏮',
  kinds: SPRING,
  start_time: now() - 2 * DAY,
  end_time: now() + 9 * DAY,
  prize: { title: '年夜饭八菜礼盒', motif: '🍲🎁', price: '388.00', bus_id: 1, num: 20, about: DISHES },
  winners: [],
  hands: new Map<number, Hand>(),
  gifts: [],
  looks: 12860,
  forwards: 943,
  isForFollowers: false,
  ...given,
})

export const blessings = themeMemory(() => [
  createCampaign(1, {}),
  createCampaign(2, {
    title: '集福卡第一季',
    motif: '🥮',
    start_time: now() - 45 * DAY,
    end_time: now() - 30 * DAY,
    prize: {
      title: '桂花糕点一盒',
      motif: '🥮🎁',
      price: '98.00',
      bus_id: 2,
      num: 5,
      about: '六枚桂花豆沙酥饼，店里当天现烤。',
    },
  }),
  createCampaign(3, { title: '粉丝专享集福', motif: '🎁🧧', isForFollowers: true }),
])

export const campaignOf = (shop: Shop, id: unknown) => {
  const campaign = blessings(shop).find(({ blessing_id }) => String(blessing_id) === String(id))
  if (!campaign) throw new Refusal('没有找到这个集福活动')
  return campaign
}

/** What somebody holds; whoever comes for the first time may draw three times. */
export const handOf = ({ hands, kinds }: Campaign, userId = 0): Hand => {
  const hand = hands.get(userId) ?? {
    cards: kinds.map(() => 0),
    drawn: 0,
    draws: 3,
    gives: 3,
    helpers: new Set<number>(),
    hasWon: false,
  }
  if (userId) hands.set(userId, hand)
  return hand
}

/** The prizes of a likes contest with the same number begin at 0. */
export const PRIZE = 9
const prizeId = ({ blessing_id }: Campaign, userId: number) => [blessing_id, PRIZE, userId].join('-')

export const wonBy = (shop: Shop, campaign: Campaign, userId = 0) =>
  prizes(shop).find(({ id }) => id === prizeId(campaign, userId))

const addCard = (shop: Shop, campaign: Campaign, user: User, kind: number) => {
  const hand = handOf(campaign, user.user_id)
  hand.cards[kind] += 1
  const { prize, winners } = campaign
  if (hand.hasWon || hand.cards.includes(0) || winners.length >= prize.num) return
  hand.hasWon = true
  winners.unshift({ nickName: user.nickName, avatarUrl: user.avatarUrl })
  const { title: name, bus_id } = prize
  const end_time = now() + 30 * DAY
  prizes(shop).push({ id: prizeId(campaign, user.user_id), name, isUsed: false, bus_id, end_time })
}

export const joinedBy = ({ looks, hands }: Campaign) => Math.round(looks / 40) + hands.size

const needRunning = ({ start_time, end_time }: Campaign) => {
  if (start_time > now()) throw new Refusal('活动还没有开始')
  if (end_time <= now()) throw new Refusal('活动已经结束')
}

export const drawCard = (shop: Shop, campaign: Campaign, user: User) => {
  needRunning(campaign)
  const hand = handOf(campaign, user.user_id)
  if (hand.draws <= 0) throw new Refusal('抽奖次数不足')
  const kind = ORDER[hand.drawn % ORDER.length]
  hand.draws -= 1
  hand.drawn += 1
  addCard(shop, campaign, user, kind)
  return { name: campaign.kinds[kind][0], font_index: kind + 1, open_num: hand.draws }
}

/** Puts a double into a link; it stays in its hand until somebody takes it. */
export const wrapCard = (campaign: Campaign, { user_id: from }: User, index: unknown) => {
  needRunning(campaign)
  const kind = Number(index) - 1
  const hand = handOf(campaign, from)
  if (!(hand.cards[kind] > 1)) throw new Refusal('只有一张的福卡不能赠送')
  if (hand.gives <= 0) throw new Refusal('赠送已达上限')
  return { log_id: campaign.gifts.push({ kind, from }) }
}

/** 1: nothing has changed, as for whoever opens the link again. */
export const takeCard = (shop: Shop, campaign: Campaign, user: User, logId: unknown, index: unknown) => {
  const gift = campaign.gifts[Number(logId) - 1]
  if (gift?.kind !== Number(index) - 1) throw new Refusal('没有找到这张福卡')
  if (gift.from === user.user_id || gift.takenBy === user.user_id) return 1
  needRunning(campaign)
  const giver = handOf(campaign, gift.from)
  if (gift.takenBy || giver.cards[gift.kind] < 2 || giver.gives <= 0)
    throw new Refusal('来晚了，这张福卡已经送出')
  gift.takenBy = user.user_id
  giver.cards[gift.kind] -= 1
  giver.gives -= 1
  addCard(shop, campaign, user, gift.kind)
  return 2
}

/** Each friend who comes by an invitation brings one more draw. */
export const countHelp = (campaign: Campaign, helper: User | undefined, inviter: number) => {
  const hand = campaign.hands.get(inviter)
  if (!hand || !helper || helper.user_id === inviter || hand.helpers.has(helper.user_id)) return
  hand.helpers.add(helper.user_id)
  hand.draws += 1
}
