import { DAY, dayOf, HOUR, monthText, now } from '../clock.ts'
import { cents, money, partsOf } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { circleOf, settledAt } from './dealers.ts'
import { campaign, salesInCampaign } from './freeBill.ts'
import { findLeader } from './leaders.ts'
import {
  DAYS_TO_RETURN,
  isHeld,
  isSent,
  keptOf,
  keptPart,
  lineShares,
  overSince,
  type Order,
} from './orders.ts'
import { otherSales } from './otherSales.ts'

interface Income {
  name: string
  money: string
  /** Unix seconds, here and below. */
  at: number
  /** From when on it can be taken out. */
  free: number
  /** How many were sold. */
  count?: number
  /** Where a merchant has sold it. */
  store_id?: number
}

interface Withdrawal {
  money: string
  status: number
  at: number
  updated: number
}

export const sum = (rows: { money: string }[]) =>
  money(rows.reduce((total, row) => total + cents(row.money), 0))

/** Some days after a purchase is over its money can be taken out; not before nobody can return it any more. */
const SETTLING = 3 * DAY

const freeAfter = (order: Order) => {
  // What is kept of a refund.
  if (order.closed) return order.paid + SETTLING
  const over = overSince(order)
  if (!over || isHeld(order)) return Infinity
  return over + (isSent(order) ? DAYS_TO_RETURN * DAY : SETTLING)
}

export const isFree = ({ free }: Income, time = now()) => free <= time

/** What was refused is in the wallet again; this status says so. */
export const takenOut = (rows: Withdrawal[], refused = 4) =>
  sum(rows.filter(({ status }) => status !== refused))

/** So long the operator looks at a withdrawal, before the money arrives. */
const PAYING_OUT = 3 * DAY

export const isPaidOut = (at: number) => now() > at + PAYING_OUT

/**
 * Money that comes by itself and can be withdrawn once it is settled, the newest first. Nothing but its incomes and
 * withdrawals is kept, so that its sums always agree with them.
 */
const createPurse = (readIncomes: () => Income[], refused = 4) => {
  const settled = (time?: number) => cents(sum(readIncomes().filter((income) => isFree(income, time))))
  const withdrawals: Withdrawal[] = []
  return {
    get withdrawals() {
      for (const row of withdrawals)
        if (row.status === 2 && isPaidOut(row.at)) {
          row.status = refused === 3 ? 4 : 3
          row.updated = row.at + PAYING_OUT
        }
      return withdrawals
    },
    refused,
    /** In cents, what has been settled until a moment. */
    settled,
    get incomes() {
      return readIncomes()
    },
    /** What went back after it had been taken out is kept from the next incomes. */
    get balance() {
      return money(Math.max(0, settled() - cents(takenOut(withdrawals, refused))))
    },
    get frozen() {
      return money(cents(sum(readIncomes())) - settled())
    },
  }
}

export type Purse = ReturnType<typeof createPurse>

export interface MerchantWallet extends Purse {
  /** Where withdrawals of the wallet arrive before they leave the platform. */
  cash: Purse
}

/**
 * Every so many days a part of what was settled has been taken out, in whole tens; once it was refused. The newest has a
 * state of its own.
 */
export const takeOutRegularly = (
  { settled, withdrawals, refused }: Purse,
  every: number,
  [newest, done]: number[],
  part = 0.7,
) => {
  for (let place = Math.floor(170 / every); place >= 0; place -= 1) {
    const at = now() - (place * every + 2) * DAY
    const amount = Math.floor(((settled(at) - cents(takenOut(withdrawals, refused))) * part) / 1000) * 1000
    const status = place === 3 ? refused : place ? done : newest
    if (amount > 0) withdrawals.unshift({ money: money(amount), status, at, updated: at + 20 * HOUR })
  }
}

const wallets = themeMemory(() => new Map<string, MerchantWallet>())

const kept = (shop: Shop, key: string, readIncomes: () => Income[]) => {
  const known = wallets(shop)
  const wallet = known.get(key)
  if (wallet) return wallet
  const own = createPurse(readIncomes)
  const released = () =>
    own.withdrawals
      .filter(({ status }) => status === 3)
      .map(({ money: amount, at }) => ({ name: '商家钱包提现至余额', money: amount, at, free: at }))
  const cash = createPurse(released, 3)
  // Its getters are to stay getters.
  known.set(key, Object.assign(own, { cash }))
  return known.get(key)!
}

const byTime = (incomes: Income[]) => incomes.sort((one, other) => other.at - one.at)

/**
 * What a merchant has sold, less what went back to the buyers; the free bills have a wallet of their own. Whatever names
 * no store, such as a bill or a card, stands with the first one.
 */
export const merchantWallet = (shop: Shop, busId: number) =>
  kept(shop, `merchant ${busId}`, () => {
    const stores = shop.businesses.find(({ id }) => id === busId)?.store ?? []
    const [main] = stores
    /** In cents: whoever has taken a code has its part; the rest stands where it was bought. */
    const sharesOf = (order: Order) => {
      const codes = order.codes.filter(({ check_status: state }) => state !== 2)
      const earners = (codes.length ? codes : [order]).map(({ by }) => by?.store_id)
      const parts = partsOf(keptOf(order), codes.length ? codes.map(({ worth = 1 }) => worth) : [1])
      const shares = new Map<number | undefined, number>()
      for (const [place, earner] of earners.entries()) {
        const id = (stores.find((store) => store.id === earner) ?? order.store ?? main)?.id
        shares.set(id, (shares.get(id) ?? 0) + parts[place])
      }
      return [...shares]
    }
    const free = new Set(campaign(shop).entries.map(({ purchase }) => purchase))
    const orders = shop.orders
      .filter((order) => order.lines[0]?.bus_id === busId && !free.has(order))
      .flatMap((order) =>
        sharesOf(order).map(([store_id, left]) => ({
          name: order.lines.map(({ goods_name: name }) => name).join('、'),
          left,
          at: order.paid,
          free: freeAfter(order),
          store_id,
        })),
      )
    const others = otherSales(shop)
      .filter((sale) => sale.bus_id === busId && !free.has(sale))
      .map((sale) => ({
        name: sale.title,
        left: keptOf(sale),
        at: sale.paid,
        free: sale.paid + SETTLING,
        store_id: sale.store_id ?? main?.id,
      }))
    return byTime(
      [...orders, ...others]
        .filter(({ left }) => left > 0)
        .map(({ left, ...income }) => ({ ...income, money: money(left) })),
    )
  })

/** What the campaign leaves a merchant of its purchases. */
export const freeBillWallet = (shop: Shop, busId: number) =>
  kept(shop, `free ${busId}`, () =>
    byTime(
      salesInCampaign(shop, busId).map(({ name, price, shared, at }) => ({
        name,
        money: money(price - shared),
        at,
        free: at + SETTLING,
      })),
    ),
  )

/** Days that a leader waits for the next withdrawal. */
export const LEADER_RATE = 7

/** In front of what was sold, in the wallet of whoever collects it for the neighbours. */
export const COMMISSION = '团购佣金：'

/** Eight percent of what was paid for each line, unless it went back. */
const commissionsOn = (order: Order) => {
  const shares = lineShares(order)
  return order.lines.flatMap((line, place) =>
    keptPart(order, line)
      ? {
          name: `${COMMISSION}${line.goods_name}`,
          money: money(Math.round(shares[place] * 0.08)),
          count: line.count,
          at: order.paid,
          free: freeAfter(order),
        }
      : [],
  )
}

/** What a neighbour earns who collects the orders of the others, by each of their lines. */
export const leaderWallet = (shop: Shop, userId: number) => {
  const isHis = ({ paid, closed, leader }: Order) =>
    paid > 0 && !closed && findLeader(shop, leader)?.user_id === userId
  return kept(shop, `leader ${userId}`, () => byTime(shop.orders.filter(isHis).flatMap(commissionsOn)))
}

/** What somebody earns when his friends buy: each commission can be withdrawn once it is settled. */
export const dealerWallet = (shop: Shop, userId: number) =>
  kept(shop, `dealer ${userId}`, () =>
    circleOf(shop, userId).commissions.map((commission) => ({
      name: `推广佣金：${commission.title}`,
      money: money(commission.earned),
      at: commission.at,
      free: settledAt(commission),
    })),
  )

/** As the homes of those who earn tell it. */
export const earningsOf = ({ balance, frozen, incomes }: Pick<Purse, 'balance' | 'frozen' | 'incomes'>) => {
  return {
    balance,
    frozen_balance: frozen,
    total: sum(incomes),
    day: sum(incomes.filter(({ at }) => at >= dayOf())),
    month: sum(incomes.filter(({ at }) => monthText(at) === monthText())),
  }
}
