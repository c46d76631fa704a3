import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createBackend } from './backend'
import { DAY, dayText, now } from './clock'
import { appointments } from './records/appointments'
import { findListing } from './records/goods'
import { lineOf } from './records/orderLines'
import { createCode, createOrder, type Code } from './records/orders'
import { carParks, createParking, feeOf, parkings } from './records/parking'
import { prizes } from './records/prizes'
import { createBusySalesman } from './records/salesmen'
import { tableMemory } from './records/tables'
import { createUser } from './records/user'
import { createShop, tokenOf } from './shop'
import { backOffice } from './themes/backOffice'

let shop = createShop()
let backend = createBackend(shop)

const [BOSS, CLERK] = [0, 1]
const CAFE = 2
const DRIP_COFFEE = 4

beforeEach(() => {
  shop = createShop()
  backend = createBackend(shop)
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => void vi.useRealTimers())

const wait = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

const send = (who: number, route: string, params: object = {}) => {
  const texts = Object.entries(params).map(([key, value]) => [key, String(value)])
  const all = { token: tokenOf(shop.users[who]), ...Object.fromEntries(texts) }
  return backend(route, { isPost: true, params: all })
}

/** Codes that the shopper has bought at the coffee house. */
const sellCodes = (...given: Partial<Code>[]) => sell(DRIP_COFFEE, ...given)

const sell = (goodsId: number, ...given: Partial<Code>[]) => {
  const order = createOrder({
    user_id: shop.users[BOSS].user_id,
    lines: [lineOf(findListing({ shop }, goodsId), undefined, given.length)],
    codes: given.map(createCode),
    express_type: 3,
    paid: now(),
  })
  shop.orders.unshift(order)
  return order.codes
}

test('a clerk writes off at his own store, and only what it sells', () => {
  const [first, second] = shop.businesses[1].store
  backOffice(shop).posts[1].store_id = second.id
  const [code, other] = sellCodes({}, {})
  const look = () => send(CLERK, 'merchant.index/codeDetail', { code: other.code, bus_id: CAFE }).data
  const check = ({ vercode_id }: Code, { id: store_id }: { id: number }) =>
    send(CLERK, 'merchant.index/checkCode', { vercode_id, store_id }).code
  expect(look()).toMatchObject({ storeList: [{ id: second.id }] })
  expect([check(code, first), check(code, second), code.by?.store_id]).toEqual([0, 1, second.id])
  findListing({ shop }, DRIP_COFFEE).stores = [String(first.id)]
  expect([look(), check(other, second)]).toEqual([1, 0])
})

test('the menu of a store opens its own orders; goods stay free to move between all stores', () => {
  const [, { id }] = shop.businesses[1].store
  const links = (who: number, store_id: number) => {
    const { data } = send(who, 'merchant.index/index', { bus_id: CAFE, store_id })
    const { rightList } = data as { rightList: { title: string; link: string }[] }
    const wanted = ['订单管理', '同城配送', '商品管理'].map((title) =>
      rightList.find((row) => row.title === title),
    )
    return wanted.map((row) => new URLSearchParams(row?.link.split('?')[1]).get('store_id'))
  }
  const [own] = shop.businesses[1].store
  expect(links(BOSS, -1)).toEqual(['-1', '-1', '-1'])
  expect(links(BOSS, id)).toEqual([`${id}`, `${id}`, '-1'])
  expect(links(CLERK, id)).toEqual([`${own.id}`, `${own.id}`, `${own.id}`])
})

test('a store earns what it has handed out, wherever it was bought', () => {
  const stores = shop.businesses[1].store
  const [{ vercode_id }] = sellCodes({}, {})
  shop.orders[0].pay_price = '118.00'
  const earned = () =>
    stores.map(({ id: store_id }) => {
      const { data } = send(BOSS, 'merchant.index/index', { bus_id: CAFE, store_id })
      return (data as { store_data: { no_settlement_money: string } }).store_data.no_settlement_money
    })
  expect(earned()).toEqual(['118.00', '0.00'])
  send(BOSS, 'merchant.index/checkCode', { vercode_id, store_id: stores[1].id })
  expect(earned()).toEqual(['59.00', '59.00'])
})

test.each<[string, Partial<Code>]>([
  ['该核销码已使用', { check_status: 1 }],
  ['该核销码售后中', { is_refund: 1 }],
  ['该核销码已退款', { check_status: 2 }],
])('the desk says "%s"', (msg, given) => {
  const [{ code, vercode_id }] = sellCodes(given, {})
  expect(send(CLERK, 'merchant.index/codeDetail', { code })).toMatchObject({ msg })
  expect(send(CLERK, 'merchant.index/checkCode', { vercode_id })).toMatchObject({ msg })
})

test('in a store its buyer is offered the codes that can be used today, and those that he has used', () => {
  const [open, used] = sellCodes({}, { check_status: 1 })
  sellCodes({})
  const [expired] = shop.orders
  expired.paid -= 181 * DAY
  // Else its money would be back by now.
  expired.lines[0].after_sales = 10
  sellCodes({})
  shop.orders[0].booked = { from: dayText(now() + DAY), name: '' }
  const { data } = send(BOSS, 'user.order/getCheckBySelfAll', { bus_id: CAFE })
  const { order: rows } = data as { order: { code: Code[] }[] }
  expect(rows.map(({ code: codes }) => codes.map(({ code }) => code))).toEqual([[open.code, used.code]])
  const EXPIRED = { bus_id: CAFE, express_type: 3, order_status: 4 }
  expect(send(BOSS, 'merchant.order/index', EXPIRED).data).toMatchObject({
    data: [{ order_id: expired.order_id, app_state_text: '已过期' }],
  })
})

test('a pick-up code may be typed in small letters', () => {
  sellCodes({})
  const [order] = shop.orders
  Object.assign(order, { codes: [], express_type: 2, store: shop.businesses[1].store[0] })
  const { data } = send(CLERK, 'merchant.index/codeDetail', { code: ` t${order.order_id}` })
  expect(data).toMatchObject({ order_id: order.order_id })
})

test('a buyer’s phone takes the password of a clerk who works; without clerks it is 1234', () => {
  const [{ vercode_id }, next] = sellCodes({}, {})
  const use = (id: number, password: string, given = {}) =>
    send(BOSS, 'user.order/checkBySelf', { vercode_id: id, check_type: 3, password, ...given }).code
  const { posts } = backOffice(shop)
  send(BOSS, 'merchant.index/Addedit', { id: posts[1].id, password: '5678' })
  expect([use(vercode_id, '1234'), use(vercode_id, '1234', { check_type: 2 })]).toEqual([0, 0])
  expect(use(vercode_id, '5678')).toBe(1)
  posts[1].status = 0
  expect([use(next.vercode_id, '5678'), use(next.vercode_id, '1234')]).toEqual([0, 1])
})

test('a prize is handed out where its winner is sent, nowhere else, and until its last day', () => {
  const [prize] = prizes(shop)
  Object.assign(prize, { bus_id: 1, end_time: now() - 60 })
  const give = (who: number, bus_id: number) =>
    send(who, 'luck.luck/checkLuckCode', { luck_code: prize.id, bus_id }).code
  // The shopper works for both, and has the coffee house open at first.
  expect([give(CLERK, CAFE), give(BOSS, CAFE), prize.isUsed]).toEqual([0, 0, false])
  expect([give(BOSS, 1), prize.isUsed]).toEqual([0, false])
  prize.end_time = now() + 60
  expect([give(BOSS, 1), prize.isUsed]).toEqual([1, true])
})

test('a merchant is let in after two minutes; his salesman sees him, and earns by his counter bills', () => {
  const [boss] = shop.users
  createBusySalesman(shop, boss)
  const form = { merchantName: '阿芷花店', userName: '阿芷', merchantMobile: '13900000051', salesman_id: 46 }
  const apply = (detailadress: string) => send(CLERK, 'Live/addBusinessLive', { ...form, detailadress }).code
  const decision = () => (send(CLERK, 'Live/getBusinessSetting').data as { status: number }).status
  apply('文三路')
  wait(3)
  expect(decision()).toBe(3)
  apply('文三路 90 号')
  expect(decision()).toBe(1)
  wait(3)
  expect([decision(), apply('文三路 90 号')]).toEqual([2, 0])
  const shops = send(CLERK, 'merchant.index/switchBusiness').data as { bus_id: number; name: string }[]
  const { bus_id } = shops.find(({ name }) => name === form.merchantName)!
  expect(send(CLERK, 'merchant.index/saleclerkIndex', { bus_id }).code).toBe(1)

  boss.balance = '100.00'
  send(BOSS, 'payonline.PayOnline/pay', { business_id: bus_id, amount: 50, pay_type: 'balance' })
  const { business } = send(BOSS, 'salesman.Salesman/salesmanCenter').data as { business: object[] }
  expect(business[0]).toMatchObject({ bus_name: form.merchantName, income: '1.00' })
})

test('a car pays the price at which it came in, and the next one the new price', () => {
  const [store] = shop.businesses[1].store
  const comeIn = () => {
    const car = createParking({ store_id: store.id, status: 2, begin_time: now() })
    parkings(shop).push(car)
    return car
  }
  const first = comeIn()
  const rules = JSON.stringify([{ min: 1, max: '', price: '20', type: 1 }])
  const price = { template_id: 1, store_id: store.id, bus_id: CAFE, rules, free_hours: 0 }
  expect(send(BOSS, 'parking.merchant/editTemplate', price).code).toBe(1)
  const next = comeIn()
  wait(119)
  expect([first, next].map((car) => feeOf({ shop }, car))).toEqual([500, 4000])
})

test('a meal that is being cooked keeps its table, though the merchant takes that away', () => {
  const [dish] = tableMemory(shop).dishes
  const [table] = tableMemory(shop).tables
  const order = () => {
    const place = { cart_type: 'store_scan', matter_id: table.id, express_type: 3 }
    const wish = { goods_id: dish.goods.goods_id, goods_sku_id: '', ...place }
    return send(BOSS, 'order/buyNow', { ...wish, order_type: 1, pay_type: 'balance', remark: now() })
  }
  shop.users[BOSS].balance = '500.00'
  const { order_id } = order().data as { order_id: number }
  expect(send(BOSS, 'matter.matter/matterDel', { id: table.id }).code).toBe(1)
  const { data } = send(BOSS, 'user.order/detail', { order_id })
  const { name } = shop.businesses[0].store[0]
  expect(data).toMatchObject({
    app_state_text: '制作中',
    merchat: { store: [{ name: `${name} ${table.desk}` }] },
  })
  wait(1)
  expect(order()).toMatchObject({ code: 0, msg: '没有找到这张餐桌，请重新扫码' })
})

test('whoever works for two merchants is found by his post in the records of each, and named after he has left', () => {
  const { posts } = backOffice(shop)
  const [, , post] = posts
  post.power.push('seedata')
  const [restaurant] = shop.businesses
  const [{ vercode_id }] = sell(1, {})
  expect(send(BOSS, 'merchant.index/checkCode', { vercode_id, store_id: post.store_id }).code).toBe(1)
  const find = (who: number, mid = '') =>
    (send(who, 'merchant.order/newCheckRecords', { bus_id: restaurant.id, mid }).data as { data: object[] })
      .data
  expect([find(BOSS, String(post.id)), find(BOSS, String(posts[0].id))]).toMatchObject([
    [{ name: post.name }],
    [],
  ])
  Object.assign(posts[1], { bus_id: restaurant.id, store_id: post.store_id })
  posts.splice(2, 1)
  expect([find(CLERK), find(CLERK, '-1')]).toMatchObject([[{ name: shop.users[BOSS].nickName }], []])
})

test('the car park of one merchant doesn’t show the cars of another', () => {
  const cars = (bus_id: number) =>
    (send(BOSS, 'parking.merchant/orders', { bus_id, store_id: -1 }).data as { total: number }).total
  expect([cars(CAFE), cars(1)]).toEqual([1, 0])
})

test('nobody sends parcels or awaits guests of another store, lets cars in or hires people without the right to', () => {
  const { posts } = backOffice(shop)
  const [boss, clerk] = posts
  const [first, second] = shop.businesses[1].store
  const [car] = parkings(shop)
  const order = createOrder({
    user_id: boss.user_id,
    lines: [lineOf(findListing({ shop }, DRIP_COFFEE), undefined, 1)],
    store: first,
    paid: now(),
  })
  shop.orders.unshift(order)
  const { code } = send(BOSS, 'merchant.index/addQrcode', { bus_id: CAFE }).data as { code: string }
  const guest = createUser({ nickName: '阿禾' })
  shop.users.push(guest)
  const GUEST = shop.users.length - 1
  send(GUEST, 'merchant.index/empower', { code })
  const [visit] = appointments(shop)
  const deeds = () => [
    send(CLERK, 'merchant.Index/editReserveApply', { apply_id: visit.apply_id, audit_status: 1 }).code,
    send(CLERK, 'Order/orderSend', { order_id: order.order_id, express_company: '顺路快递', express_no: 1 })
      .code,
    send(CLERK, 'merchant.index/checkCode', { vercode_id: car.code }).code,
    send(BOSS, 'merchant.index/Addedit', { code, name: '阿禾', mobile: '13900000052', type: 0 }).code,
  ]
  const [rights, power] = [boss.power, clerk.power]
  Object.assign(clerk, { store_id: second.id })
  boss.power = []
  expect(deeds()).toEqual([0, 0, 0, 0])
  expect(
    send(GUEST, 'merchant.index/Addedit', { code, name: '阿禾', mobile: '13900000052', type: 1 }).code,
  ).toBe(0)
  Object.assign(clerk, { store_id: first.id, power: [] })
  expect(deeds()).toEqual([1, 1, 0, 0])
  Object.assign(order, { shipped: 0 })
  visit.audit_status = 2
  clerk.power = power
  boss.power = rights
  expect(deeds()).toEqual([1, 1, 1, 1])
})

test('an invitation is for whoever accepts it first, however often he does', () => {
  const { code } = send(BOSS, 'merchant.index/addQrcode', { bus_id: CAFE }).data as { code: string }
  const [first, second] = ['13900000052', '13900000053'].map((mobile) => createUser({ mobile }))
  const [FIRST, SECOND] = [first, second].map((user) => shop.users.push(user) - 1)
  const accept = (who: number) => send(who, 'merchant.index/empower', { code }).code
  expect([FIRST, SECOND, FIRST].map(accept)).toEqual([1, 0, 1])
  send(BOSS, 'merchant.index/Addedit', { code, name: '阿禾', mobile: '13900000052', type: 0 })
  expect(backOffice(shop).posts.at(-1)).toMatchObject({ name: '阿禾', user_id: first.user_id })
})

test('a car park whose size was mistyped for a while still counts the cars that stand there', () => {
  const [{ id: area_id, store_id, name, total, remain }] = carParks(shop).areas
  const free = (space: number) => {
    send(BOSS, 'parking.merchant/editArea', { area_id, store_id, name, space })
    const { area } = send(BOSS, 'parking.merchant/store', { store_id }).data as { area: { remain: number }[] }
    return area[0].remain
  }
  expect([free(1), free(total)]).toEqual([0, remain])
})
