import { DAY, dayOf, HOUR, monthText, now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { circleOf, earnedFrom, isSettled } from './dealers.ts'
import type { Goods } from './goods.ts'

interface Income {
  name: string
  money: string
  /** Unix seconds, here and below. */
  at: number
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

/** Days from now, the money, and how it stands. */
const withdrawal = ([days, amount, status]: number[]): Withdrawal => {
  const at = now() - days * DAY
  return { money: money(amount * 100), status, at, updated: at + Math.min(days, 1) * 20 * HOUR }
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
      name,
      money: money(cents(price) * count),
      at: whileOpen(now() - place * 0.49 * DAY - 2 * HOUR),
    }
  })

const createWallet = (goods: Parameters<typeof createIncomes>[0]): MerchantWallet => ({
  ...{ balance: '1268.40', frozen: '86.00' },
  incomes: createIncomes(goods),
  withdrawals: [
    [3, 800, 3],
    [11, 1260, 3],
    [26, 500, 4],
    [47, 2400, 3],
  ].map(withdrawal),
  cash: {
    balance: '1860.40',
    incomes: [3, 11, 47].map((days, place) => ({
      ...{ name: '商家钱包提现至余额', money: money([80000, 126000, 240000][place]) },
      at: now() - days * DAY,
    })),
    withdrawals: [
      [2, 300, 2],
      [9, 1000, 4],
      [30, 200, 3],
      [45, 1299.6, 4],
    ].map(withdrawal),
  },
})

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

/** What a neighbour earns who collects the orders of the others. */
export const leaderWallet = (shop: Shop, userId: number) =>
  kept(shop, `leader ${userId}`, () => ({
    ...createWallet([
      { goods_name: '团购佣金：建德草莓 3 斤装', goods_price: '4.80' },
      { goods_name: '团购佣金：临安小香薯', goods_price: '2.60' },
      { goods_name: '团购佣金：现烤吐司', goods_price: '1.90' },
    ]),
    ...{
      balance: '126.80',
      frozen: '12.00',
      withdrawals: [withdrawal([9, 88, 2]), withdrawal([31, 150, 3])],
    },
  }))

/** What somebody earns when his friends buy: each commission can be withdrawn once it is settled. */
export const dealerWallet = (shop: Shop, userId: number) =>
  kept(shop, `dealer ${userId}`, () => {
    const { commissions } = circleOf(shop, userId)
    const withdrawals = [
      [6, 120, 3],
      [38, 160, 3],
      [69, 80, 3],
    ].map(withdrawal)
    const settled = cents(earnedFrom(commissions.filter(isSettled)))
    return {
      ...createWallet([]),
      incomes: commissions.map(({ goods, isCard, earned, at }) => ({
        ...{ name: `推广佣金：${isCard ? '会员卡' : goods.goods_name}`, money: money(earned), at },
      })),
      balance: money(settled - cents(sum(withdrawals))),
      frozen: earnedFrom(commissions.filter((one) => !isSettled(one))),
      withdrawals,
    }
  })

/** As the homes of those who earn tell it. */
export const earningsOf = ({ balance, frozen, incomes }: MerchantWallet) => {
  return {
    ...{ balance, frozen_balance: frozen, total: sum(incomes) },
    day: sum(incomes.filter(({ at }) => at >= dayOf())),
    month: sum(incomes.filter(({ at }) => monthText(at) === monthText())),
  }
}
