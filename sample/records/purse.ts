import { now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory } from '../theme.ts'
import type { Order } from './orders.ts'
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

const note = (shop: Shop, { user_id }: User, movement: Pick<Movement, 'purse' | 'change' | 'explain'>) =>
  void ledger(shop).unshift({ user_id, time: now(), ...movement })

/** In cents; nobody spends more than he has. */
export const changeBalance = (shop: Shop, user: User, change: number, explain: string) => {
  const rest = cents(user.balance) + change
  if (rest < 0) throw new Refusal('余额不足')
  user.balance = money(rest)
  note(shop, user, { purse: 'balance', change, explain })
}

/** What was paid from the balance comes back into it, in cents; the rest is between the buyer and his provider. */
export const giveBack = (shop: Shop, { user_id, pay_type }: Order, amount: number, explain: string) => {
  const buyer = shop.users.find((user) => user.user_id === user_id)
  if (buyer && pay_type === 'balance') changeBalance(shop, buyer, amount, explain)
}

export const changePoints = (shop: Shop, user: User, change: number, explain: string) => {
  if (user.integral + change < 0) throw new Refusal('积分不足')
  user.integral += change
  note(shop, user, { purse: 'points', change, explain })
}

/** As many of them as there are. */
export const spendPoints = (shop: Shop, user: User, points: number, what: string) => {
  const spent = Math.min(points, user.integral)
  if (spent) changePoints(shop, user, -spent, `积分抵扣：${what}`)
}

/** Each yuan that is paid brings a point. */
export const pointsFor = (paid: unknown) => Math.floor(cents(paid) / 100)

/** A point pays for a cent, and for no more than 3 yuan of an order. */
export const pointsToSpend = ({ integral }: User) => Math.min(300, integral)

/** What is paid, and what comes on top, in yuan. */
export const rechargePlans = [
  { balance: '100.00', money: '10.00' },
  { balance: '200.00', money: '30.00' },
  { balance: '500.00', money: '100.00' },
]

export const BALANCE_WORD = '余额'

/** What the pages of the balance know of it. */
export const balanceOf = ({ balance }: User) => ({
  ...{ balance, str: BALANCE_WORD, zero_is_pay: 1 },
  ...{ withdrawal_open: 1, withdrawal_sale: '0.60' },
})
