import { DAY, HOUR, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { FRIENDS, type Friend } from './friends.ts'
import { membershipOf } from './membership.ts'
import { prizes } from './prizes.ts'

export interface Ticket {
  code: string
  friend: Friend
  /** Unix seconds. */
  time: number
  /** Whose visit has brought it. */
  guest?: number
}

/** A lottery is drawn once, or once in each of its periods. */
export interface Draw {
  /** Of its period; 0 for a lottery without periods. */
  id: number
  start: number
  end: number
  tickets: Ticket[]
  /** Empty until it has been drawn. */
  winners: Ticket[]
  isDrawn: boolean
  /** Who will be told when it starts. */
  reminded: Set<number>
}

interface LotteryPrize {
  name: string
  motif: string
  price: string
  num: number
  bus_id: number
  forMembers?: boolean
}

export interface Lottery {
  id: number
  title: string
  tag: string
  motif: string
  /** 1 drawn at a set time, 2 when `need` people have joined, 3 by hand. */
  mode: 1 | 2 | 3
  need: number
  /** What joining costs, in cents. */
  price: number
  /** People have to follow the operator's account first. */
  isForFollowers: boolean
  /** Only for people in the city. */
  isLocal: boolean
  /** Friends bring further codes. */
  isShared: boolean
  prizes: LotteryPrize[]
  draws: Draw[]
}

let nextCode = 20_461
const newCode = () => `LK${(nextCode += 37)}`

export const ticketFor = ({ user_id, nickName, avatarUrl }: Friend, time = now()): Ticket => ({
  code: newCode(),
  time,
  friend: { user_id, nickName, avatarUrl },
})

const createDraw = (id: number, [start, end]: [from: number, to: number], joined: number): Draw => ({
  id,
  start: now() + start,
  end: now() + end,
  winners: [],
  isDrawn: false,
  reminded: new Set(),
  tickets: Array.from({ length: joined }, (_, place) =>
    ticketFor(FRIENDS[place % FRIENDS.length], now() - HOUR - place * 700),
  ),
})

const createLottery = (id: number, title: string, motif: string, given: Partial<Lottery>): Lottery => ({
  id,
  title,
  motif,
  tag: '本周',
  mode: 1,
  need: 0,
  price: 0,
  draws: [],
  prizes: [],
  isForFollowers: false,
  isLocal: false,
  isShared: true,
  ...given,
})

/** Some have several codes. */
export const peopleOf = ({ tickets }: Draw) => [
  ...new Map(tickets.map(({ friend }) => [friend.user_id, friend])).values(),
]

/** The lotteries of the city. */
export const lotteries = themeMemory(() => [
  createLottery(31, '栖湖酒店湖景房一晚，免费住', '🏨', {
    prizes: [
      { name: '湖景大床房一晚，含双人早餐', motif: '🛏️', price: '1280.00', num: 1, bus_id: 3 },
      { name: '西湖游船双人票', motif: '🚤', price: '128.00', num: 2, bus_id: 4 },
      { name: '会员加赠：大堂吧下午茶', motif: '🍰', price: '168.00', num: 1, bus_id: 3, forMembers: true },
    ],
    draws: [
      createDraw(11, [-9 * DAY, -2 * DAY], 25),
      createDraw(12, [-2 * DAY, 2 * DAY], 26),
      createDraw(13, [2 * DAY, 9 * DAY], 0),
    ],
  }),
  createLottery(32, '一元抽全年咖啡', '☕', {
    mode: 2,
    need: 8,
    price: 100,
    tag: '满 8 人开奖',
    prizes: [{ name: '每周一杯手冲，喝满一年', motif: '☕', price: '1560.00', num: 1, bus_id: 2 }],
    draws: [createDraw(0, [-DAY, 6 * DAY], 3)],
  }),
  createLottery(33, '秋天的野餐篮', '🧺', {
    tag: '野餐季',
    prizes: [
      { name: '双人野餐篮', motif: '🧺', price: '198.00', num: 1, bus_id: 2 },
      { name: '每周一花体验', motif: '💐', price: '68.00', num: 1, bus_id: 6 },
    ],
    draws: [createDraw(0, [-6 * DAY, -DAY], 8)],
  }),
  createLottery(34, '西湖夜游船，看一场烟花', '🎆', {
    mode: 3,
    tag: '夜游',
    isShared: false,
    prizes: [{ name: '夜游船双人票', motif: '🛥️', price: '698.00', num: 5, bus_id: 4 }],
    draws: [createDraw(0, [2 * DAY, 7 * DAY], 0)],
  }),
  createLottery(35, '粉丝专场：桂花龙井礼盒', '🍵', {
    isForFollowers: true,
    isLocal: true,
    tag: '粉丝专享',
    prizes: [{ name: '桂花龙井礼盒', motif: '🍵', price: '98.00', num: 10, bus_id: 7 }],
    draws: [createDraw(0, [-DAY, DAY], 5)],
  }),
])

/** The code of what a member wins on top. */
export const memberCode = (code: string) => `${code}V`

/** Whoever joined last wins first, so that a visitor of the sample sees how that looks. */
export const drawNow = (shop: Shop, { prizes: won, draws }: Lottery, draw = draws[0]) => {
  const pieces = won.flatMap((prize) => Array.from({ length: prize.num }, () => prize))
  const forAll = pieces.filter(({ forMembers }) => !forMembers)
  const onTop = pieces.filter(({ forMembers }) => forMembers)
  draw.isDrawn = true
  draw.winners = draw.tickets.slice(-forAll.length).reverse()
  const members = draw.winners.filter(({ friend }) => membershipOf(shop, friend))
  const hand = (id: string, { name, bus_id }: LotteryPrize, end_time?: number) =>
    prizes(shop).push({ id, name, bus_id, isUsed: false, end_time })
  for (const [place, { code }] of draw.winners.entries())
    hand(code, forAll[place], place ? undefined : now() + 30 * DAY)
  for (const [place, { code }] of members.slice(0, onTop.length).entries())
    hand(memberCode(code), onTop[place])
}

/** 1 drawn, 2 running, 3 not started. */
export const stateOf = (shop: Shop, lottery: Lottery, draw: Draw) => {
  if (draw.start > now()) return 3
  const isFull = lottery.mode === 2 && peopleOf(draw).length >= lottery.need
  if (!draw.isDrawn && (isFull || draw.end <= now())) drawNow(shop, lottery, draw)
  return draw.isDrawn ? 1 : 2
}

/** The period that runs, or else the last one. */
export const currentDraw = (shop: Shop, lottery: Lottery) =>
  lottery.draws.find((draw) => stateOf(shop, lottery, draw) === 2) ?? lottery.draws.at(-1)!

export const valueOf = ({ prizes: all }: Lottery) =>
  all.reduce((sum, { price, num }) => sum + Number(price) * num, 0).toFixed(2)

export const countOf = ({ prizes: all }: Lottery) => all.reduce((sum, { num }) => sum + num, 0)

/** Only these give members more than others. */
export const isForMembersToo = ({ prizes: all }: Lottery) => all.some(({ forMembers }) => forMembers)

export const hasPeriods = ({ draws }: Lottery) => draws[0].id > 0
