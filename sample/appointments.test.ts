import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createBackend } from './backend'
import { DAY, dayOf, dayText } from './clock'
import { appointments, decide } from './records/appointments'
import { freeRooms, hotels } from './records/hotels'
import type { Order } from './records/orders'
import { createShop, tokenOf } from './shop'

let shop = createShop()
let backend = createBackend(shop)

const send = (route: string, params: object = {}) =>
  backend(route, { isPost: true, params: { token: tokenOf(shop.users[0]), ...params } })

beforeEach(() => {
  // A Monday: suites are taken on weekends.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-11-02T10:00:00+08:00') })
  shop = createShop()
  backend = createBackend(shop)
  shop.users[0].balance = '5000.00'
})
afterEach(() => void vi.useRealTimers())

/** So many days from today. */
const dayAfter = (days: number) => dayOf() + days * DAY

const read = (order_id: number) => {
  const { data } = send('user.order/detail', { order_id: String(order_id) })
  const { reserve_date, reserve_date_end, app_show_button } = data as Record<string, string> & {
    app_show_button: { event: string; value: number }[]
  }
  const canChoose = app_show_button.some(({ event, value }) => event === 'appointment' && value)
  return [reserve_date, reserve_date_end, canChoose]
}

test('a suite is held for its nights until the guest or the hotel calls it off; another day keeps their number', () => {
  const { merchant, rooms } = hotels(shop).find(({ rooms: all }) => {
    const goodsId = Number(all[2].listing.goods.goods_id)
    return freeRooms(shop, { goodsId, from: dayAfter(1), to: dayAfter(4) })
  })!
  const { goods_id } = rooms[2].listing.goods
  const isFree = (day: number) =>
    freeRooms(shop, { goodsId: Number(goods_id), from: dayAfter(day), to: dayAfter(day + 1) }) > 0
  const [id, time, travel_date_end] = [merchant.store[0].id, dayAfter(1) * 1000, dayAfter(3) * 1000].map(
    String,
  )
  const stay = { goods_id: String(goods_id), order_type: '1', pay_type: 'balance', id, time, travel_date_end }
  const { order_id } = send('order/buyNow', stay).data as Order
  expect(read(order_id)).toEqual([dayText(dayAfter(1)), dayText(dayAfter(3)), false])
  expect([isFree(1), isFree(2)]).toEqual([false, false])

  const [{ apply_id }] = appointments(shop)
  expect(send('Goods/cancelReserve', { apply_id: String(apply_id) }).code).toBe(1)
  expect(read(order_id)).toEqual([undefined, undefined, true])
  expect([isFree(1), isFree(2)]).toEqual([true, true])
  // Without nights there is no room for him.
  expect(send('sample/scan', { code: shop.orders[0].codes[0].code }).code).toBe(0)

  const again = { order_id: String(order_id), id, time: String(dayAfter(2) * 1000) }
  expect(send('Goods/setReserve', again).code).toBe(1)
  expect(read(order_id)).toEqual([dayText(dayAfter(2)), dayText(dayAfter(4)), false])
  expect([isFree(1), isFree(2), isFree(3)]).toEqual([true, false, false])

  decide(shop, appointments(shop)[0], 3, '当天有包场')
  expect(read(order_id)).toEqual([undefined, undefined, false])
  expect([isFree(2), isFree(3)]).toEqual([true, true])
})

test('of two rooms one can be given back, and is free for others', () => {
  const { merchant, rooms } = hotels(shop)[0]
  const goods_id = Number(rooms[0].listing.goods.goods_id)
  const nights = { from: dayAfter(1), to: dayAfter(2) }
  const free = () => freeRooms(shop, { goodsId: goods_id, ...nights })
  const before = free()
  const [travel_date, travel_date_end] = [nights.from * 1000, nights.to * 1000].map(String)
  const stay = { goods_id: String(goods_id), goods_num: '2', travel_date, travel_date_end }
  const { order_id } = send('order/buyNow', {
    ...stay,
    order_type: '1',
    pay_type: 'balance',
    id: String(merchant.store[0].id),
  }).data as Order
  expect(free()).toBe(before - 2)
  const [{ codes }] = shop.orders
  const wish = { type: '30', apply_desc: '少去一个人', vercode_id: String(codes[0].vercode_id) }
  send('User.Refund/receiveApply', { ...wish, order_id: String(order_id), order_goods_id: `${order_id}0` })
  vi.setSystemTime(Date.now() + 120_000)
  send('user.index/detail')
  expect(free()).toBe(before - 1)
})

test('a day that passes undecided is refused; one that was missed can be followed by another', () => {
  const [{ store }] = shop.businesses
  const dinner = { goods_id: '141', order_type: '1', pay_type: 'balance' }
  const { order_id } = send('order/buyNow', dinner).data as Order
  const state = () => {
    const { data } = send('user.order/detail', { order_id: String(order_id) })
    return [(data as { app_state_text: string }).app_state_text, read(order_id)[2]]
  }
  const reserve = () => {
    const day = { id: String(store[0].id), time: String(dayAfter(1) * 1000) }
    return send('Goods/setReserve', { order_id: String(order_id), ...day }).code
  }
  const review = (audit_status: string) => {
    const [{ apply_id }] = appointments(shop)
    return send('merchant.Index/editReserveApply', { apply_id: String(apply_id), audit_status }).code
  }
  const wait = (days: number) => void vi.setSystemTime(Date.now() + days * DAY * 1000)
  expect([state(), reserve(), state()]).toEqual([['待使用', true], 1, ['预约审核中', false]])
  // On the day itself the merchant can still decide.
  wait(1)
  expect([state(), reserve()]).toEqual([['预约审核中', false], 0])
  wait(1)
  expect([state(), review('1')]).toEqual([['预约失败', false], 0])

  expect([reserve(), review('1'), state()]).toEqual([1, 1, ['待使用', false]])
  wait(1)
  expect([state(), reserve()]).toEqual([['待使用', false], 0])
  wait(1)
  expect([state(), reserve(), state()]).toEqual([['待使用', true], 1, ['预约审核中', false]])
})

test('each merchant has six places a day, for those who choose their day at once, too', () => {
  const [CLASS, DINNER] = ['137', '142']
  const book = (goods_id: string) => {
    const [store] = send('Business/lists', { goods_id }).data as { id: number }[]
    const visit = { time: String(dayAfter(3) * 1000), id: String(store.id) }
    return send('order/buyNow', { goods_id, order_type: '1', pay_type: 'balance', ...visit }).code
  }
  const codes = Array.from({ length: 7 }, () => {
    vi.setSystemTime(Date.now() + 2000)
    return book(CLASS)
  })
  expect([...codes, book(DINNER)]).toEqual([1, 1, 1, 1, 1, 1, 0, 1])
})

test('the order of a guest names the store that expects him', () => {
  const [{ store }] = shop.businesses
  const dinner = { goods_id: '141', order_type: '1', pay_type: 'balance' }
  const { order_id } = send('order/buyNow', dinner).data as Order
  const day = { id: String(store[2].id), time: String(dayAfter(1) * 1000) }
  const stores = () => {
    const { data } = send('user.order/detail', { order_id: String(order_id) })
    return (data as { merchat: { store: { id: number }[] } }).merchat.store.map(({ id }) => id)
  }
  expect(stores()).toEqual(store.map(({ id }) => id))
  send('Goods/setReserve', { order_id: String(order_id), ...day })
  expect(stores()).toEqual([store[2].id])
})

test('a merchant expects as many guests as have not had their money back', () => {
  const [{ store }] = shop.businesses
  const dinner = { goods_id: '142', goods_num: '2', order_type: '1', pay_type: 'balance' }
  const day = { id: String(store[0].id), time: String(dayAfter(1) * 1000) }
  const { order_id } = send('order/buyNow', { ...dinner, ...day }).data as Order
  const expected = () => {
    const { data } = send('merchant.Index/getBusReserveApplyList', { bus_id: '1' })
    return (data as { data: { order_goods: { total_num: number }[] }[] }).data[0].order_goods[0].total_num
  }
  expect(expected()).toBe(2)
  const [code] = shop.orders[0].codes
  const wish = { type: '30', apply_desc: '少来一桌', vercode_id: String(code.vercode_id) }
  send('User.Refund/receiveApply', { ...wish, order_id: String(order_id), order_goods_id: `${order_id}0` })
  vi.setSystemTime(Date.now() + 120_000)
  send('user.index/detail')
  expect(expected()).toBe(1)
})

test('whoever has had one lesson is expected for the other, until its money is back', () => {
  const LESSON = { goods_id: '145', goods_num: '2', order_type: '1', pay_type: 'balance' }
  const { order_id } = send('order/buyNow', LESSON).data as Order
  const [{ codes, order_no }] = shop.orders
  const day = { id: String(shop.businesses[1].store[0].id), time: String(dayAfter(8) * 1000) }
  expect(send('Goods/setReserve', { order_id: String(order_id), ...day }).code).toBe(1)
  const expected = () => {
    const { data } = send('merchant.Index/getBusReserveApplyList', { bus_id: '2' })
    const { data: rows } = data as { data: { order_no: string; order_goods: { total_num: number }[] }[] }
    return rows.find((row) => row.order_no === order_no)?.order_goods[0].total_num
  }
  const before = expected()
  send('sample/scan', { code: codes[0].code })
  const between = expected()
  const wish = { type: '30', apply_desc: '不学了', vercode_id: String(codes[1].vercode_id) }
  send('User.Refund/receiveApply', { ...wish, order_id: String(order_id), order_goods_id: `${order_id}0` })
  vi.setSystemTime(Date.now() + 120_000)
  expect([before, between, expected()]).toEqual([2, 1, undefined])
})

test('a merchant’s only room has one guest a night', () => {
  const [bus_id, category_id, image] = ['2', '[21]', '[]']
  const sku = JSON.stringify([{ goods_price: '300', line_price: '400', stock_num: '1' }])
  send('Goods/addGoods', { bus_id, transport_type: '80', goods_name: '阁楼', sku, category_id, image })
  const { goods_id } = shop.goods.at(-1)!.goods
  const book = (first: number, last: number) => {
    const [travel_date, travel_date_end] = [first, last].map((days) => String(dayAfter(days) * 1000))
    const stay = { goods_id: String(goods_id), travel_date, travel_date_end, remark: String(first) }
    return send('order/buyNow', { ...stay, order_type: '1', pay_type: 'balance' }).code
  }
  expect([book(1, 3), book(2, 4), book(3, 4)]).toEqual([1, 0, 1])
})
