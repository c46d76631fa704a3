import { DAY, now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory } from '../theme.ts'
import type { User } from './user.ts'

/** Money, in cents, or points that somebody got; below 0 what he gave. */
export interface Movement {
  user_id: number
  purse: 'balance' | 'points'
  /** Unix seconds. */
  time: number
  change: number
  explain: string
}

/** The newest first. */
export const ledger = themeMemory(() => [] as Movement[])

/** What providers have moved between people and the shop, in cents: below 0 what somebody gave. */
export const outside = themeMemory(() => [] as Omit<Movement, 'purse'>[])

const note = (shop: Shop, { user_id }: User, movement: Omit<Movement, 'user_id'>) => {
  const all = ledger(shop)
  all.unshift({ user_id, ...movement })
  all.sort((one, other) => other.time - one.time)
}

/** In cents; nobody spends more than he has. */
export const changeBalance = (shop: Shop, user: User, change: number, explain: string, time = now()) => {
  const rest = cents(user.balance) + change
  if (rest < 0) throw new Refusal('余额不足')
  user.balance = money(rest)
  note(shop, user, { purse: 'balance', change, explain, time })
}

export const changePoints = (shop: Shop, user: User, change: number, explain: string, time = now()) => {
  if (user.integral + change < 0) throw new Refusal('积分不足')
  user.integral += change
  note(shop, user, { purse: 'points', change, explain, time })
}

/**
 * In cents, by user id: what top-ups have brought on top, and what is left of it. It is spent first; below 0 his own money
 * was spent, too, and comes back first.
 */
const presents = themeMemory(() => new Map<number, { given: number; left: number }>())

const presentsOf = (shop: Shop, { user_id }: User) => presents(shop).get(user_id) ?? { given: 0, left: 0 }

/** All in cents. */
export const topUp = (shop: Shop, user: User, price: number, gift: number, explain: string) => {
  changeBalance(shop, user, price + gift, explain)
  const { given, left } = presentsOf(shop, user)
  presents(shop).set(user.user_id, { given: given + gift, left: Math.max(0, left) + gift })
}

/** Presents can only be spent. */
export const takeOut = (shop: Shop, user: User, amount: number) => {
  const { left } = presentsOf(shop, user)
  const most = cents(user.balance) - left
  if (left > 0 && amount > most)
    throw new Refusal(`赠送的 ${money(left)} 元只能用来消费，最多可提现 ${money(most)} 元`)
  changeBalance(shop, user, -amount, '提现至微信')
}

/** In cents, between a buyer and whoever holds his money: his balance, or a provider. */
export const moveMoney = (shop: Shop, user: User, method: string, change: number, explain: string) => {
  if (method !== 'balance')
    return void outside(shop).unshift({ user_id: user.user_id, change, explain, time: now() })
  changeBalance(shop, user, change, explain)
  const { given, left } = presentsOf(shop, user)
  presents(shop).set(user.user_id, { given, left: Math.min(given, left + change) })
}

/** So many, or as many as he has. */
export const spendPoints = (shop: Shop, user: User, points: number, what: string, time?: number) => {
  const spent = Math.min(points, user.integral)
  if (spent) changePoints(shop, user, -spent, `积分抵扣：${what}`, time)
}

/** In cents, after everything that had happened by then. */
export const balanceAt = (shop: Shop, { user_id: id }: User, moment: number) =>
  ledger(shop)
    .filter(({ user_id, purse, time }) => user_id === id && purse === 'balance' && time <= moment)
    .reduce((sum, { change }) => sum + change, 0)

/** What people had before the ledger began. */
export const openLedger = (shop: Shop) => {
  const time = now() - 300 * DAY
  for (const user of shop.users) {
    note(shop, user, { purse: 'balance', change: cents(user.balance), explain: '原账户余额转入', time })
    note(shop, user, { purse: 'points', change: user.integral, explain: '原账户积分转入', time })
  }
}

/** Each yuan that is paid brings a point. */
export const pointsFor = (paid: unknown) => Math.floor(cents(paid) / 100)

export const MOST_POINTS = 300

/** A point pays for a cent, and for no more than 3 yuan of an order. */
export const pointsToSpend = ({ integral }: User) => Math.min(MOST_POINTS, integral)

/** What is paid, and what comes on top, in yuan. */
export const rechargePlans = [
  { balance: '100.00', money: '10.00' },
  { balance: '200.00', money: '30.00' },
  { balance: '500.00', money: '100.00' },
]

export const BALANCE_WORD = '余额'

/** What the pages of the balance know of it. */
export const balanceOf = ({ balance }: User) => ({
  balance,
  str: BALANCE_WORD,
  zero_is_pay: 1,
  withdrawal_open: 1,
  withdrawal_sale: '0.60',
})
