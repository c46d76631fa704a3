import { DAY, dayOf, HOUR, monthText, now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { addCommissions, circleOf, earnedFrom, isSettled, type Commission } from './dealers.ts'
import type { Goods } from './goods.ts'
import { findLeader } from './leaders.ts'
import type { Order, OrderLine } from './orders.ts'

interface Income {
  name: string
  money: string
  /** Unix seconds, here and below. */
  at: number
  /** How many were sold. */
  count?: number
  /** Of an order that the shop still keeps. */
  order_id?: number
}

interface Withdrawal {
  money: string
  status: number
  at: number
  updated: number
}

/** Money that can be withdrawn, and how it came and went; the newest first. */
export interface Purse {
  balance: string
  incomes: Income[]
  withdrawals: Withdrawal[]
}

export interface MerchantWallet extends Purse {
  frozen: string
  /** Where withdrawals of the wallet arrive before they leave the platform. */
  cash: Purse
}

export const sum = (rows: { money: string }[]) =>
  money(rows.reduce((total, row) => total + cents(row.money), 0))

/** Some days after a sale nobody returns it any more, and its money can be taken out. */
const SETTLING = 3 * DAY

export const isSettledAt = (at: number) => at < now() - SETTLING

/** In cents, what has arrived until a moment. */
type Arrived = (at?: number) => number

/**
 * Every so many days a part of what has arrived is taken out, in whole tens: the newest first, with what it comes to.
 * The three states are those of the newest, of the finished ones and of one that was refused.
 */
export const takeOut = (arrived: Arrived, every: number, [newest, done, refused]: number[], part = 0.7) => {
  const withdrawals: Withdrawal[] = []
  let taken = 0
  for (let place = Math.floor(170 / every); place >= 0; place -= 1) {
    const at = now() - (place * every + 2) * DAY
    const amount = Math.floor(((arrived(at) - taken) * part) / 1000) * 1000
    const status = place === 3 ? refused : place ? done : newest
    if (!amount) continue
    if (status !== refused) taken += amount
    withdrawals.unshift({ money: money(amount), status, at, updated: at + 20 * HOUR })
  }
  return { withdrawals, taken }
}

const purseOf = (incomes: Income[], arrived: Arrived, every: number, states: number[]): Purse => {
  const { withdrawals, taken } = takeOut(arrived, every, states)
  return { incomes, withdrawals, balance: money(arrived() - taken) }
}

/** Nobody buys at night: a moment of the day becomes one between nine and nine, though none that is still to come. */
const whileOpen = (time: number) => {
  const midnight = dayOf(time)
  return Math.min(time, midnight + 9 * HOUR + (time - midnight) / 2)
}

/** Two sales a day, for half a year. */
const createIncomes = (goods: Pick<Goods, 'goods_name' | 'goods_price'>[]): Income[] =>
  Array.from({ length: goods.length && 360 }, (_, place) => {
    const { goods_name: name, goods_price: price } = goods[(place * 7) % goods.length]
    const count = 1 + (place % 3)
    return {
      ...{ name, count },
      money: money(cents(price) * count),
      at: whileOpen(now() - place * 0.49 * DAY - 2 * HOUR),
    }
  })

const createWallet = (goods: Parameters<typeof createIncomes>[0], states = [3, 3, 4]): MerchantWallet => {
  const incomes = createIncomes(goods)
  const arrived: Arrived = (at = now()) => cents(sum(incomes.filter((one) => one.at < at - SETTLING)))
  const purse = purseOf(incomes, arrived, 9, states)
  const released = purse.withdrawals
    .filter(({ status }) => status === 3)
    .map(({ money: amount, at }) => ({ name: '商家钱包提现至余额', money: amount, at }))
  const reached: Arrived = (at = now()) => cents(sum(released.filter((one) => one.at < at)))
  return {
    ...purse,
    frozen: money(cents(sum(incomes)) - arrived()),
    cash: purseOf(released, reached, 14, [2, 4, 3]),
  }
}

const wallets = themeMemory(() => new Map<string, MerchantWallet>())

const kept = (shop: Shop, key: string, create: () => MerchantWallet) => {
  const known = wallets(shop)
  const wallet = known.get(key) ?? create()
  known.set(key, wallet)
  return wallet
}

export const merchantWallet = (shop: Shop, busId: number) =>
  kept(shop, `merchant ${busId}`, () =>
    createWallet(shop.goods.flatMap(({ goods }) => (goods.bus_id === busId ? goods : []))),
  )

/** In front of what was sold, in the wallet of whoever collects it for the neighbours. */
export const COMMISSION = '团购佣金：'

/** Eight percent. */
export const commissionOn = ({
  goods_name,
  price,
  count,
}: Pick<OrderLine, 'goods_name' | 'price' | 'count'>) => ({
  name: `${COMMISSION}${goods_name}`,
  money: money(Math.round(cents(price) * count * 0.08)),
  count,
})

/** What a neighbour earns who collects the orders of the others. Only the sample's shopper has done so for long. */
export const leaderWallet = (shop: Shop, userId: number) =>
  kept(shop, `leader ${userId}`, () => {
    const sold = userId === shop.users[0].user_id ? shop.goods.filter((one) => one.isForNeighbours) : []
    const earned = sold.map(({ goods: { goods_name, goods_price } }) =>
      commissionOn({ goods_name, price: String(goods_price), count: 1 }),
    )
    return createWallet(
      earned.map(({ name, money: price }) => ({ goods_name: name, goods_price: price })),
      [2, 3, 4],
    )
  })

/** Whoever collects a paid order earns by each of its lines. */
export const earn = (shop: Shop, { order_id, lines, paid, leader }: Order) => {
  const { user_id } = findLeader(shop, leader) ?? {}
  if (!user_id) return
  const wallet = leaderWallet(shop, user_id)
  const earned = lines.map((line) => ({ ...commissionOn(line), at: paid, order_id }))
  wallet.incomes = [...earned, ...wallet.incomes].sort((one, other) => other.at - one.at)
  wallet.frozen = money(cents(wallet.frozen) + cents(sum(earned)))
}

const incomeOf = ({ goods, isCard, earned, at }: Commission): Income => ({
  ...{ name: `推广佣金：${isCard ? '会员卡' : goods.goods_name}`, money: money(earned), at },
})

/** What somebody earns when his friends buy: each commission can be withdrawn once it is settled. */
export const dealerWallet = (shop: Shop, userId: number) =>
  kept(shop, `dealer ${userId}`, () => {
    const { commissions } = circleOf(shop, userId)
    return {
      ...createWallet([]),
      incomes: commissions.map(incomeOf),
      balance: earnedFrom(commissions.filter((one) => isSettled(one))),
      frozen: earnedFrom(commissions.filter((one) => !isSettled(one))),
    }
  })

/** Whoever has shared the link earns by what was bought through it. */
export const rewardInviter = (shop: Shop, order: Order) => {
  const personOf = (id: unknown) => shop.users.find(({ user_id }) => String(user_id) === String(id))
  const [inviter, buyer] = [personOf(order.asked.userDeaerID), personOf(order.user_id)]
  if (!inviter?.dealer_user || !buyer || inviter === buyer) return
  const wallet = dealerWallet(shop, inviter.user_id)
  const added = addCommissions(shop, inviter.user_id, buyer, order)
  wallet.incomes.unshift(...added.map(incomeOf))
  wallet.frozen = money(cents(wallet.frozen) + cents(earnedFrom(added)))
}

/** As the homes of those who earn tell it. */
export const earningsOf = ({ balance, frozen, incomes }: MerchantWallet) => {
  return {
    ...{ balance, frozen_balance: frozen, total: sum(incomes) },
    day: sum(incomes.filter(({ at }) => at >= dayOf())),
    month: sum(incomes.filter(({ at }) => monthText(at) === monthText())),
  }
}
