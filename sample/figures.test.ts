/*
 * Checks that a figure shown in one place of the sample back end agrees with the same figure
 * worked out from another. Each entry of PLACES reads such a pair, and compare goes through them
 * all. The test does this on the fresh shop, after some purchases and after a request for a
 * refund. All of it works on one shop, so the order of the steps matters: what one buys, the next
 * reads see.
 */
import { expect, test, vi } from 'vitest'
import { createLivelyBackend } from './backend'
import { cents, money } from './prices'
import { keptOf } from './records/orders'
import { otherSales } from './records/otherSales'
import { createShop } from './shop'

/**
 * The back end works on this very object, so a test can also look into it directly, as the checks
 * of otherSales and shop.orders do.
 */
const shop = createShop()
const backend = createLivelyBackend(shop)
/**
 * The given params come last and so win over the token that is set here.
 */
const send = (route: string, params: object = {}, isPost = false) =>
  backend(route, { isPost, params: { token: 'sample-13800000000', ...params } })
const ask = <Data>(route: string, params?: object) => send(route, params).data as Data

type Figures = Record<string, string>

/** Adds up every page of a list. */
const sumOf = (route: string, key: string, params = {}, isCounted = (_row: never) => true) => {
  // The first page is always asked for; its reply then tells how many there are. The sum is kept
  // in cents and becomes text again only at the end, so that it can be compared with a figure of
  // the back end.
  let [total, last] = [0, 1]
  for (let page = 1; page <= last; page += 1) {
    const sheet = ask<{ data: Figures[]; last_page: number }>(route, { ...params, page: String(page) })
    for (const row of sheet.data) if (isCounted(row as never)) total += cents(row[key])
    last = sheet.last_page
  }
  return money(total)
}

/**
 * A pair: the figure in the user's details, and the sum of the ledger rows of that class. They
 * agree only if the ledger accounts for the whole amount, what the user started with included.
 */
const purse = (name: string, classs: string) => [
  money(cents(ask<{ userInfo: Figures }>('user.index/detail').userInfo[name])),
  sumOf('balance.Balance/balanceAndIntIntegral', 'update_money', { classs }),
]

interface Sale {
  order_type: number
  pay_status: { value: number }
  is_closed: { value: number }
}

/**
 * Orders of this type are left out of what a merchant has sold, even when they are paid.
 */
const FREE_BILL = 7

/**
 * A pair of three figures each: sold, redeemed and fetched. The first comes from the merchant's
 * home page, the second from his orders and records. The types 3 and 2 must stay in this order, as
 * they are held against redeemed and fetched.
 */
const merchant = (bus_id: string) => {
  const isPaid = ({ order_type, pay_status, is_closed }: Sale) =>
    order_type !== FREE_BILL && pay_status.value === 20 && !is_closed.value
  const home = ask<{ apply: Figures; code: { cumulative: Figures } }>('merchant.index/index', { bus_id })
  const { sever_already_money: redeemed, orderSelfCheckedMoney: fetched } = home.code.cumulative
  const records = 'merchant.order/newCheckRecords'
  const others = otherSales(shop).filter((sale) => String(sale.bus_id) === bus_id)
  const sold = cents(sumOf('merchant.order/index', 'pay_price', { bus_id }, isPaid))
  // The sum starts from what the orders came to, in cents, and adds what is kept of each of the
  // other sales of this merchant.
  return [
    [home.apply.total, redeemed, fetched],
    [
      money(others.reduce((sum, sale) => sum + keptOf(sale), sold)),
      ...['3', '2'].map((type) => sumOf(records, 'money', { bus_id, type })),
    ],
  ]
}

/** Settled and open together, and what was sold today, this month and ever: of one store or, as -1, of all. */
const soldAt = (store_id: number) => {
  const { storeList, store_data, apply } = ask<{
    storeList: { id: number }[]
    store_data: Figures
    apply: Figures
  }>('merchant.index/index', { bus_id: '2', store_id: String(store_id) })
  const { off_settlement_money: settled, no_settlement_money: open } = store_data
  // The places in this list matter: the stores are later added up place by place.
  const sums = [apply.day, apply.month, apply.total].map(cents)
  return { ids: storeList.map(({ id }) => id), sums: [cents(settled) + cents(open), ...sums] }
}

const PLACES: Record<string, () => unknown[]> = {
  'the balance, its ledger': () => purse('balance', '2'),
  'the points, their ledger': () => purse('integral', '1'),
  'the coffee house, its orders and records': () => merchant('2'),
  'the restaurant, its orders and records': () => merchant('1'),
  'the coffee house, its stores': () => {
    // The request for all stores also gives their ids. Each store is then asked for alone, and the
    // four sums of all stores together must equal those of the single ones.
    const { ids, sums } = soldAt(-1)
    const stores = ids.map((id) => soldAt(id).sums)
    return [sums, sums.map((_, place) => stores.reduce((total, store) => total + store[place], 0))]
  },
  'the guests whom the coffee house awaits, its orders': () => {
    const { data } = ask<{ data: Figures[] }>('merchant.Index/getBusReserveApplyList', { bus_id: '2' })
    const awaited = data.map(({ order_no }) => order_no)
    // Keeps the awaited numbers that an order in the shop bears. One without an order would make
    // the second list shorter and so fail; with nobody awaited, both are empty and agree.
    return [awaited, awaited.filter((wanted) => shop.orders.some(({ order_no }) => order_no === wanted))]
  },
  'a salesman, his merchants': () => {
    const centre = ask<{ sum_income: string; business: Figures[] }>('salesman.Salesman/salesmanCenter')
    return [centre.sum_income, money(centre.business.reduce((sum, { income }) => sum + cents(income), 0))]
  },
  'a distributor, the orders of his team': () => [
    ask<Figures>('user.dealer.User/getDistributor').total_money,
    sumOf('user.dealer.User/getMyAssets', 'rebate_commission'),
  ],
  'what a distributor earns by goods whose price rises with their sales, in their film': () => {
    const goods_id = '102'
    const [film] = ask<{ data: Figures[] }>('videolist.Videolist/getVideoList', { goods_id }).data
    // Asks for many rows at once, so that the goods can be found without turning pages.
    const { data } = ask<{ data: Figures[] }>('user.dealer.Goods/getList', { list_rows: '99' })
    return [data.find((row) => String(row.goods_id) === goods_id)?.rebate_commission, film.dealer_money]
  },
  'what a distributor has withdrawn, the applications that were paid': () => {
    // Total and rows come in one reply, so sumOf isn't used here. Only the rows of that one page
    // are added.
    const paid = { apply_status: '40', list_rows: '99' }
    const { withdrawals, list } = ask<{ withdrawals: string; list: { data: Figures[] } }>(
      'user.dealer.Withdraw/withdrawDetail',
      paid,
    )
    return [withdrawals, money(list.data.reduce((sum, row) => sum + cents(row.money), 0))]
  },
  'what a group leader has withdrawn, on both of his pages': () => [
    ask<{ my_assets: Figures }>('cgp.Reg/regCore').my_assets.ytx,
    ask<{ apply: Figures }>('cgp.Reg/txDetail').apply.total,
  ],
  'a group leader, what his neighbours fetch': () => {
    const { zt_order_num: fetched } = ask<{ dl_order_info: Figures }>('cgp.Reg/regCore').dl_order_info
    return [fetched, ask<Figures>('cgp.Reg/ztDetail').y_zt_num]
  },
}

/**
 * Each pair is read anew at every call, so the figures are those of the moment. The name of the
 * entry serves as the message when a pair differs.
 */
const compare = () => {
  for (const [places, read] of Object.entries(PLACES)) {
    const [one, other] = read()
    expect(one, places).toEqual(other)
  }
}

test(
  'every sum agrees with its rows, also after a purchase that the browser has sent twice, and a refund',
  { timeout: 30_000 },
  () => {
    // Before anything is bought, so that a fault in the opening data shows here and not after the
    // purchases.
    compare()
    const noodles = { goods_id: '1', order_type: '1', pay_type: 'balance', actual_pay_price: '22.00' }
    const buy = (given = {}) => send('order/buyNow', { ...noodles, ...given }, true)
    // Read before the first try, so that the check of the balance below covers all three tries.
    const [before] = purse('balance', '2')
    // A price other than the 22.00 that is due is refused.
    expect(buy({ actual_pay_price: '2.20' }).code).toBe(0)
    const first = buy()
    // The same purchase at once again gets the reply of the first, not an order of its own.
    expect(buy()).toEqual(first)
    // Just one payment of 22.00: neither the refused price nor the repeat has taken anything.
    expect(cents(before) - cents(purse('balance', '2')[0])).toBe(2200)
    // An order of the type FREE_BILL goes through, so the next comparison also shows whether both
    // sides leave it out.
    expect(buy({ goods_id: '181', free_id: '801', order_type: '7', actual_pay_price: '38.00' }).code).toBe(1)
    compare()
    // Only Date is replaced, and it stands still until it is set again. Two seconds on, the same
    // purchase is no longer taken for a repeat and makes a new order.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
    expect(buy()).not.toEqual(first)
    const order_id = String((first.data as { order_id: number }).order_id)
    const { vercode } = ask<{ vercode: Figures[] }>('user.order/detail', { order_id })
    // The id of the goods in an order is the order's id with a 0 after it: order 12 has goods 120.
    const wish = { order_id, order_goods_id: `${order_id}0`, type: '30', apply_desc: '不想要了' }
    send('User.Refund/receiveApply', { ...wish, vercode_id: String(vercode[0].vercode_id) })
    // The last comparison reads the figures two minutes after the request, not at the same moment.
    vi.setSystemTime(Date.now() + 120_000)
    compare()
    vi.useRealTimers()
  },
)
