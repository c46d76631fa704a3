import { kindOf } from '../../src/components/goods/kinds.ts'
import { DAY, dayOf, dayText, HOUR, now, timeText } from '../clock.ts'
import { picture } from '../pictures.ts'
import { cents, currentGoods, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { createGoods, findListing, isOnSale, type Goods } from './goods.ts'
import { cardIn } from './membership.ts'
import { keptPart, lineShares, overSince, type Order, type OrderLine } from './orders.ts'
import type { User } from './user.ts'

/** Somebody who came by a distributor's invitation, or by that of one of these people. */
export interface TeamMember {
  id: number
  nickName: string
  avatarUrl: string
  mobile: string
  /** How many invitations lie between: 1, 2 or 3. */
  depth: number
  /** Sells too. */
  isSeller: boolean
  invited: number
  /** Unix seconds. */
  joined: number
  /** Has to buy something, or the tie ends. */
  task?: { order_num: number; order_money: number }
}

/** Something that was sold, and what it brings where that doesn't follow from the level; both sums are in cents. */
interface Sale {
  /** The goods' own name when left out. */
  title?: string
  goods: Goods
  count: number
  paid: number
  earned?: number
  /** A membership instead of goods. */
  isCard?: boolean
  order?: Order
  /** What was bought with it: once it is given back, nobody earns by it. */
  line?: OrderLine
}

/** What a distributor gets for a purchase of his team, or for one of his own. */
export interface Commission extends Sale {
  id: number
  buyer: TeamMember
  title: string
  earned: number
  at: number
}

const PEOPLE =
  `👧阿芷 🧔运河边的老陈 👩小鹿 🐱梧桐树下的猫和它的三个好朋友 🍊橙子不酸 😴每天早睡 🥟文三路吃货 🐼Momo
🚶西溪散步的人 👦小舟 👨城西老王 🍋青柠 🏃湖滨夜跑团 🌲林间 👩‍👧豆豆妈 🎸阿奇 🌊钱塘江的风 🧋三分糖 🏡北山街28号 🍃晓风
🧑小顾 🥭芒果布丁 🐢慢慢走 🌙九溪的月亮 👨‍🍳阿宽 🎧南山南 🐶豆包 🌻向日葵 🍵龙井问茶 📷胶片先生 🚲骑车去满觉陇 🧶织毛衣的阿姨
🌸樱桃 🎨画画的小满 🦊狐狸先生 🐳大鱼 🍞面包脑袋 ⛺周末露营 🎹琴声 🌵仙人掌`.split(/\s+/)

const MEMBERSHIP = createGoods({ goods_id: 0, goods_name: '会员卡', motifs: ['🎫'] })

/** A membership for so many cents. One that was bought along with an order stays when the order goes back. */
export const cardSale = (paid: number, order?: Order): Sale => ({
  goods: MEMBERSHIP,
  count: 1,
  paid,
  isCard: true,
  order,
})

const HIGHEST = 3
/** Commissions are paid out so long after the purchase is over. */
const SETTLING = 5 * DAY
/** Purchases from before the shop opened, of which nothing else is known, were over by then. */
const WAY = 2 * DAY
/** What each level brings in a hundred of the price, by the buyer's distance. */
const LEVELS = [
  { title: '铜牌推广员', rates: [8, 4, 0] },
  { title: '银牌推广员', rates: [10, 5, 2] },
  { title: '金牌推广员', rates: [12, 6, 3] },
]
const [, SILVER, GOLD] = [1, 2, 3]
/** What leads to a level: friends who were invited, and cents that they have paid. */
const GOALS: Record<number, { friends: number; paid: number }> = {
  [SILVER]: { friends: 10, paid: 50_000 },
  [GOLD]: { friends: 100, paid: 3_000_000 },
}

/** Goods that distributors promote. Rooms are booked for nights, in other cities too; credit leaves nothing to share. */
export const promotedGoods = ({ goods }: Shop) =>
  goods
    .filter(isOnSale)
    .map((listing) => currentGoods(listing))
    .filter((one) => !kindOf(one).isTopUp && !kindOf(one).isStay)
    .filter(({ goods_price: price, spike_id: sale }) => Number(price) >= 10 && Number(sale) < 0)

/** What a sale at this price brings a distributor of that level, in cents. */
export const rewardFor = (level: number, price: unknown, depth = 1) =>
  Math.round((cents(price) * LEVELS[level - 1].rates[depth - 1]) / 100)

const createTeam = (): TeamMember[] => {
  const team = PEOPLE.map((person, place): TeamMember => {
    const [face] = [...new Intl.Segmenter().segment(person)].map(({ segment }) => segment)
    return {
      id: place + 1,
      nickName: person.slice(face.length),
      mobile: `139${String(57100001 + place * 37)}`,
      avatarUrl: picture(face, { width: 120, height: 120, tone: (place * 47) % 360 }),
      depth: 1 + (place % 7 > 3 ? 1 : 0) + (place % 7 > 5 ? 1 : 0),
      isSeller: place % 4 === 0,
      invited: 0,
      joined: now() - Math.round((place * 3.7 + 0.6) * DAY),
      ...(place % 9 === 4 && { task: { order_num: 3, order_money: 200 } }),
    }
  })
  for (const { id, depth } of team) {
    const sellers = team.filter((one) => one.isSeller && one.depth === depth - 1)
    if (sellers.length) sellers[id % sellers.length].invited += 1
  }
  return team
}

const createCommissions = (shop: Shop, team: TeamMember[]): Commission[] => {
  const goods = promotedGoods(shop)
  // Some people only look.
  const buyers = team.filter(({ id }) => id % 6 !== 5)
  return Array.from({ length: 96 }, (_, place) => {
    const one = goods[(place * 11) % goods.length]
    const isCard = place % 8 === 3
    const count = isCard ? 1 : 1 + (place % 2)
    const paid = isCard ? 8800 : cents(one.goods_price) * count
    // Nobody buys at night.
    const at = Math.min(dayOf(now() - place * 1.3 * DAY) + (9 + ((place * 5) % 12)) * HOUR, now())
    const known = buyers.filter(({ joined }) => joined < at)
    const buyer = known[(place * 5) % known.length]
    const earned = rewardFor(SILVER, paid / 100, buyer.depth)
    const sale = isCard ? cardSale(paid) : { goods: one, count, paid }
    return { ...sale, id: place + 1, buyer, title: sale.goods.goods_name, earned, at }
  })
}

/** What the sample's shopper has brought along, and what everybody has earned since. */
const circles = themeMemory(() => new Map<number, { team: TeamMember[]; commissions: Commission[] }>())

const pastOf = (shop: Shop, userId: number) => {
  const known = circles(shop).get(userId)
  if (known) return known
  const team = userId === shop.users[0].user_id ? createTeam() : []
  const past = { team, commissions: team.length ? createCommissions(shop, team) : [] }
  circles(shop).set(userId, past)
  return past
}

/** Who has invited somebody first, by the id of the guest. */
const inviters = themeMemory(() => new Map<number, { inviter: User; at: number }>())

export const inviterOf = (shop: Shop, { user_id }: User) => inviters(shop).get(user_id)?.inviter

/** Somebody's inviter, that one's own, and so on. */
const above = (shop: Shop, user: User): User[] => {
  const inviter = inviterOf(shop, user)
  return inviter ? [inviter, ...above(shop, inviter)] : []
}

const findDealer = ({ users }: Shop, id: unknown) =>
  users.find(({ user_id, dealer_user }) => dealer_user && String(user_id) === String(id))

/** Whoever follows the link of a distributor belongs to his team from then on. */
export const bindToInviter = (shop: Shop, guest: User, inviterId: unknown) => {
  const inviter = findDealer(shop, inviterId)
  if (!inviter || inviterOf(shop, guest) || [inviter, ...above(shop, inviter)].includes(guest)) return
  inviters(shop).set(guest.user_id, { inviter, at: now() })
}

const memberOf = (shop: Shop, user: User, depth: number): TeamMember => {
  const { user_id: id, nickName, avatarUrl, mobile, dealer_user } = user
  return {
    id,
    nickName,
    avatarUrl,
    mobile,
    depth,
    isSeller: dealer_user === 1,
    invited: shop.users.filter((one) => inviterOf(shop, one) === user).length,
    joined: inviters(shop).get(id)?.at ?? now(),
  }
}

/** Without what was given back. */
const leftOf = (commission: Commission) => {
  const { order, line, count, paid, earned } = commission
  const part = order && line ? keptPart(order, line) : 1
  return {
    ...commission,
    count: Math.round(count * part),
    paid: Math.round(paid * part),
    earned: Math.round(earned * part),
  }
}

/** The people around a distributor, and what they have brought him; the newest first. */
export const circleOf = (shop: Shop, userId: number) => {
  const { team, commissions } = pastOf(shop, userId)
  const guests = shop.users.flatMap((user) => {
    const depth = above(shop, user).findIndex(({ user_id: id }) => id === userId) + 1
    return depth && depth <= HIGHEST ? memberOf(shop, user, depth) : []
  })
  const named = (buyer: TeamMember) => {
    const user = shop.users.find(({ user_id: id }) => id === buyer.id)
    return user ? memberOf(shop, user, buyer.depth) : buyer
  }
  return {
    team: [...guests.sort((one, other) => other.joined - one.joined), ...team],
    commissions: commissions
      .map((one) => ({ ...leftOf(one), buyer: named(one.buyer) }))
      .filter(({ paid }) => paid > 0),
  }
}

/**
 * By his own purchase a distributor earns himself, by another's whoever has invited the buyer. Those who have invited
 * these earn less.
 */
export const rewardSellers = (shop: Shop, buyer: User, inviterId: unknown, sales: Sale[]) => {
  bindToInviter(shop, buyer, inviterId)
  const seller = buyer.dealer_user ? buyer : (findDealer(shop, inviterId) ?? inviterOf(shop, buyer))
  const sellers = seller ? [seller, ...above(shop, seller)].slice(0, HIGHEST) : []
  for (const [place, user] of sellers.entries()) {
    const { commissions } = pastOf(shop, user.user_id)
    const level = levelOf({ shop, user })
    for (const sale of sales) {
      const { title = sale.goods.goods_name, earned = rewardFor(level, sale.paid / 100, place + 1) } = sale
      // A sale with an amount of its own brings it to one of them.
      if (!earned || (place && sale.earned)) continue
      const more = { id: commissions.length + 1, title, earned, at: now() }
      commissions.unshift({ ...sale, ...more, buyer: memberOf(shop, buyer, place + 1) })
    }
  }
}

/** What distributors earn by in an order, at what was paid for it: goods that they promote, and memberships. */
export const salesOf = (shop: Shop, order: Order) => {
  const cards = cents(order.card_price) ? [cardSale(cents(order.card_price), order)] : []
  const shares = lineShares(order)
  const goods = order.lines.flatMap((line, place): Sale[] => {
    const isCard = Boolean(cardIn(shop, line.goods_id))
    const found = isCard
      ? findListing({ shop }, line.goods_id).goods
      : promotedGoods(shop).find((one) => Number(one.goods_id) === line.goods_id)
    return found ? [{ goods: found, count: line.count, paid: shares[place], isCard, order, line }] : []
  })
  return [...goods, ...cards]
}

/** When nothing more had to happen for a purchase, in Unix seconds; a membership and credit for a phone come at once. */
export const overAt = ({ at, isCard, order, line, goods }: Commission) => {
  if (order && line) return (line.refund?.status !== 1 && overSince(order)) || Infinity
  return isCard || kindOf(goods).isTopUp ? at : at + WAY
}

export const settledAt = (commission: Commission) => overAt(commission) + SETTLING

export const isSettled = (commission: Commission) => settledAt(commission) <= now()

export const earnedFrom = (commissions: Commission[]) =>
  money(commissions.reduce((total, { earned }) => total + earned, 0))

export const isWithin = (depth: string) => (member: TeamMember) =>
  depth === '0' || String(Math.min(member.depth, HIGHEST)) === depth

/** An order as the distributor sees it. */
export const commissionRow = (commission: Commission) => {
  const { id, buyer, isCard, paid, earned, at, order } = commission
  return {
    order_id: isCard ? 0 : 5000 + id,
    member_order_id: isCard ? 7000 + id : 0,
    order_no: order?.order_no ?? `${dayText(at).replaceAll('-', '')}${String(id * 7919).padStart(8, '0')}`,
    avatarUrl: buyer.avatarUrl,
    nickName: buyer.nickName,
    mobile: `${buyer.mobile.slice(0, 3)}****${buyer.mobile.slice(7)}`,
    is_settled: isSettled(commission) ? 1 : 0,
    pay_price: money(paid),
    create_time: timeText(at),
    rebate_commission: money(earned),
    referee: ['', ['一级推广', '二级推广', '三级推广'][buyer.depth - 1]],
  }
}

interface Asker {
  shop: Shop
  user: Pick<User, 'user_id' | 'dealer_user'> | undefined
}

/** What leads somebody to a level, and how far he is. */
const conditionsFor = ({ shop, user }: Asker, level: number) => {
  const { team, commissions } = circleOf(shop, user?.user_id ?? 0)
  const brought = commissions.reduce((total, { paid }) => total + paid, 0)
  const condition = (text: string, isDone: boolean, goal: string, rest: string) => ({
    finish: isDone,
    text,
    value: isDone ? goal : rest,
  })
  const { friends, paid } = GOALS[level]
  const invited = team.length
  return [
    condition('累计邀请好友', invited >= friends, `${friends} 人`, `再邀请 ${friends - invited} 人`),
    condition('累计推广金额', brought >= paid, `${money(paid)} 元`, `再推广 ${money(paid - brought)} 元`),
  ]
}

const goodsToBuy = ({ shop, user }: Asker) => {
  const goods = promotedGoods(shop)
    .filter(({ goods_price: price }) => cents(price) >= 10_000)
    .slice(1, 2)
    .map(({ goods_id, goods_name, goods_image: image, goods_price }) => ({
      goods_id,
      goods_name,
      image,
      goods_price,
    }))
  const lines = shop.orders
    .filter(({ user_id: id, paid, closed }) => id === user?.user_id && paid && !closed)
    .flatMap((order) => order.lines)
  return { finish: goods.every((one) => lines.some(({ goods_id: id }) => id === one.goods_id)), goods }
}

/** What each level brings, and what leads somebody to it: `any` 1 one of the conditions, 2 all of them. */
export const levelsFor = (asker: Asker) => {
  const ways = (...conditions: object[]) => conditions.map((introduction) => ({ introduction }))
  const conditions = [
    { any: 2, ways: ways({ finish: true, text: '通过推广员申请' }) },
    { any: 2, ways: ways(...conditionsFor(asker, SILVER)) },
    { any: 1, ways: ways(...conditionsFor(asker, GOLD), goodsToBuy(asker)) },
  ]
  return LEVELS.map(({ title, rates }, place) => ({
    title,
    rates: rates.map((rate) => (rate ? String(rate) : '')),
    ...conditions[place],
  }))
}

/** 1 is the lowest, which others see before they sell themselves. */
export const levelOf = (asker: Asker) => {
  if (!asker.user?.dealer_user) return 1
  const isDone = ({ finish }: { finish: boolean }) => finish
  if (!conditionsFor(asker, SILVER).every(isDone)) return 1
  return [...conditionsFor(asker, GOLD), goodsToBuy(asker)].some(isDone) ? GOLD : SILVER
}
