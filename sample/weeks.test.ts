import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { kindOf } from '../src/components/goods/kinds'
import { DAY, startOf } from './clock'
import { cents, money } from './prices'
import { activityCards } from './records/activityCards'
import { appointments } from './records/appointments'
import { circleOf, inviterOf } from './records/dealers'
import { cardIn } from './records/membership'
import { keptOf, keptPart, lineShares, piecesIn, type Order } from './records/orders'
import { otherSales } from './records/otherSales'
import { carParks, parkings } from './records/parking'
import { ledger, outside } from './records/purse'
import { refunds } from './records/refunds'
import { sales, sumOf } from './records/salesmen'
import { dealerWallet, freeBillWallet, leaderWallet, merchantWallet } from './records/wallets'
import type { User } from './records/user'
import type { Shop } from './shop'
import { cards } from './themes/cards'
import { liveForWeeks } from './weeks'

/** Who sells memberships. */
const OPERATOR = 0

const total = <Row>(rows: Row[], read: (row: Row) => number) => rows.reduce((sum, row) => sum + read(row), 0)

const factsOf = (shop: Shop) => ({
  pieces: shop.goods.map(({ goods }) => total(goods.sku, (sku) => Number(sku.stock_num))),
  spaces:
    total(carParks(shop).areas, ({ remain }) => remain) +
    parkings(shop).filter(({ status }) => status === 1 || status === 2).length,
  people: shop.users.map(({ balance, integral }) => [cents(balance), integral]),
})

/** Pieces that are not on the shelf: also those that had left, and never came back, when their money did. Rooms stay. */
const outOf = (shop: Shop, order: Order) =>
  order.lines.map((line) => {
    if (kindOf(line).isStay) return { id: line.goods_id, count: 0 }
    const isBack = refunds(shop).some((one) => one.line === line && one.type === 10 && one.status === 3)
    const isGone = !order.codes.length && (order.shipped || order.received) && !isBack
    return {
      id: line.goods_id,
      count: isGone ? piecesIn(line) : Math.round(piecesIn(line) * keptPart(order, line)),
    }
  })

const nightsFrom = ({ from, to = from }: { from: string; to?: string }) =>
  Array.from({ length: (startOf(to) - startOf(from)) / DAY }, (_, night) => startOf(from) + night * DAY)

/** No suite has two guests in a night, all have the nights that they have paid for, and nobody else is expected. */
const checkGuests = (shop: Shop) => {
  const stays = shop.orders.filter(({ booked, paid, closed }) => booked?.to && paid && !closed)
  const nights = stays.flatMap(({ lines: [room], booked }) =>
    nightsFrom(booked!).map((night) => `${room.goods_id} ${night}`),
  )
  expect(nights.length).toBe(stays.length * 2)
  expect(new Set(nights).size).toBe(nights.length)
  expect(stays.length).toBeGreaterThan(0)
  const visits = appointments(shop).flatMap(({ order_id: id }) => id ?? [])
  expect(stays.filter((order) => !visits.includes(order.order_id))).toEqual([])
  const expected = shop.orders.filter((order) => visits.includes(order.order_id))
  expect(expected.filter(({ paid, closed }) => paid && !closed)).toHaveLength(visits.length)
}

/** Uses that somebody has bought are all on one card; whoever has invited a friend earns by all his memberships. */
const checkCards = (shop: Shop) => {
  const sold = (title: string, buyer?: User) =>
    total(
      otherSales(shop).filter(
        (sale) => sale.title.includes(title) && (!buyer || sale.user_id === buyer.user_id),
      ),
      keptOf,
    )
  const withUses = cards(shop).held.filter(({ card_id: id }) => id === 13)
  expect(total(withUses, ({ number }) => number) * 1850).toBe(sold('按次充值'))
  expect(new Set(withUses.map(({ user_id: id }) => id)).size).toBe(withUses.length)

  const friend = shop.users.find((user) => inviterOf(shop, user))!
  const packs = shop.orders
    .filter(({ user_id: id, paid }) => id === friend.user_id && paid)
    .flatMap((order) => order.lines.map((line, place) => ({ order, line, paid: lineShares(order)[place] })))
    .filter(({ line }) => cardIn(shop, line.goods_id))
  const inPacks = total(packs, ({ order, line, paid }) => paid * keptPart(order, line))
  const { commissions } = circleOf(shop, inviterOf(shop, friend)!.user_id)
  const brought = commissions.filter(({ isCard, buyer }) => isCard && buyer.id === friend.user_id)
  expect(total(brought, ({ paid }) => paid)).toBe(sold('开通', friend) + inPacks)
  expect(brought.length).toBeGreaterThan(0)
}

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-11-02T09:00:00+08:00') }))
afterEach(() => void vi.useRealTimers())

test.each([1, 2, 3])(
  'after weeks of all kinds of dealings it adds up (seed %i)',
  { timeout: 30_000 },
  (seed) => {
    const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)
    const { shop, gone, before } = liveForWeeks(seed, pass, factsOf)
    const { orders, users, businesses, goods } = shop
    const after = factsOf(shop)

    const sellers = [OPERATOR, ...businesses.map(({ id }) => id)]
    const wallets = sellers.flatMap((id) => [merchantWallet(shop, id), freeBillWallet(shop, id)])
    const incomes = wallets.flatMap((wallet) => wallet.incomes)
    const moved = [...outside(shop), ...ledger(shop).filter(({ purse }) => purse === 'balance')]
    const given = -total(moved, ({ change }) => change)
    expect(money(given)).toBe(money(total(incomes, (income) => cents(income.money))))
    expect(given).toBeGreaterThan(500_000)
    const changes = users.map(({ user_id }) =>
      ['balance', 'points'].map((purse) =>
        total(
          ledger(shop).filter((one) => one.user_id === user_id && one.purse === purse),
          ({ change }) => change,
        ),
      ),
    )
    expect(after.people).toEqual(
      before.people.map((own, who) => own.map((sum, place) => sum + changes[who][place])),
    )

    const codes = orders.flatMap((order) => order.codes)
    expect(codes.filter(({ check_status: state, check_time: time }) => state === 2 && time)).toEqual([])
    expect(codes.filter(({ check_status: state }) => state === 1).length).toBeGreaterThan(5)
    expect(orders.filter((order) => keptOf(order) < 0 || (order.closed && keptOf(order)))).toEqual([])
    // Orders that were paid together share one.
    const used = [...orders, ...otherSales(shop)].filter(
      (one) => one.coupon && one.paid && !one.closed && !('paidWith' in one && one.paidWith),
    )
    expect(new Set(used.map(({ coupon }) => coupon)).size).toBe(used.length)

    const sold = orders.filter(({ paid, closed }) => paid && !closed)
    const isLate = ({ lines, paid }: Order) => lines.some(({ goods_id }) => gone.get(goods_id)! < paid)
    expect([gone.size > 0, sold.filter(isLate)]).toEqual([true, []])

    const out = orders.filter(({ paid }) => paid).flatMap((order) => outOf(shop, order))
    const expected = goods.map(({ goods: { goods_id } }, place) => {
      const own = out.filter(({ id }) => id === goods_id)
      return before.pieces[place] - total(own, ({ count }) => count)
    })
    expect(after.pieces).toEqual(expected)
    expect(goods.flatMap((one) => one.goods.sku).filter((sku) => Number(sku.stock_num) < 0)).toEqual([])
    expect(after.spaces).toBe(before.spaces)

    checkGuests(shop)
    checkCards(shop)

    const [{ bus_id, salesman_id }] = sales(shop).bindings
    const { movements } = sales(shop).people.find((one) => one.salesman_id === salesman_id)!
    const earning = [
      ...orders.filter(({ lines: [line] }) => line.bus_id === bus_id),
      ...otherSales(shop).filter((sale) => sale.bus_id === bus_id),
    ]
    expect(sumOf(movements)).toBe(total(earning, (one) => Math.round(keptOf(one) * 0.02)))

    const people = users.flatMap(({ user_id }) => [dealerWallet(shop, user_id), leaderWallet(shop, user_id)])
    const purses = [...people, ...wallets, ...wallets.map(({ cash }) => cash)]
    expect(purses.flatMap(({ withdrawals }) => withdrawals).filter(({ status }) => status === 2)).toEqual([])
    expect(refunds(shop).filter(({ status, is_agree }) => status === 1 && !is_agree)).toEqual([])
    expect(activityCards(shop).cards.filter((card) => card.is_has_refund === 1)).toEqual([])
  },
)
