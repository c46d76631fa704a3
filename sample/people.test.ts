import { expect, test, vi } from 'vitest'
import { createLivelyBackend } from './backend'
import { cents, money } from './prices'
import { bindToInviter, circleOf, rewardSellers } from './records/dealers'
import { createUser } from './records/user'
import { createShop } from './shop'

const backend = createLivelyBackend()
const [SHOPPER, NEWCOMER, CLERK] = ['13800000000', '13811110001', '13800000001']
const send = (mobile: string, route: string, params: object = {}, isPost = false) =>
  backend(route, { isPost, params: { token: `sample-${mobile}`, ...params } })
const ask = <Data>(...question: Parameters<typeof send>) => send(...question).data as Data

backend('user.H5/register', { params: { mobile: NEWCOMER, password: 'abc123', verCode: '123456' } })

const shop = createShop()

interface Rows {
  data: { type: number }[]
}

test('a newcomer finds nothing that only the shopper has had', () => {
  const [own, all] = [NEWCOMER, SHOPPER].map((mobile) => ask<Rows>(mobile, 'user.InMail/getList').data)
  expect([new Set(own.map(({ type }) => type)).size, new Set(all.map(({ type }) => type)).size]).toEqual([
    1, 3,
  ])
  for (const route of ['assist.Assist/lists', 'user.order/lists', 'parking.index/orderList'])
    expect([route, ask<Rows>(NEWCOMER, route).data.length]).toEqual([route, 0])
  expect(ask(NEWCOMER, 'footprint')).toMatchObject({ attractionCount: 0 })
  expect(ask(NEWCOMER, 'user.ECreditScore/getData')).toMatchObject({ total_num: 0 })
})

test('whoever registers through a distributor’s link belongs to his team', () => {
  const referee_id = ask<{ userInfo: { user_id: number } }>(SHOPPER, 'user.index/detail').userInfo.user_id
  const team = () => ask<{ total_team: number }>(SHOPPER, 'user.dealer.User/getStaffNum').total_team
  const before = team()
  const form = { mobile: '13811110002', password: 'abc123', verCode: '123456', referee_id }
  send('', 'user.H5/register', form, true)
  expect(team()).toBe(before + 1)
})

test.each([
  [SHOPPER, '2', 1],
  [NEWCOMER, '2', 0],
  [CLERK, '2', 0],
  [SHOPPER, '3', 1],
  // He works in the coffee house that has to issue it.
  [CLERK, '3', 1],
])('%s asks for invoice %s: %i', (mobile, invoice_id, code) => {
  expect(send(mobile, 'user.order/invoiceDetail', { invoice_id }).code).toBe(code)
})

test.each([
  ['merchant.index/codeDetail', { code: 'T1' }],
  ['order/cart', { cart_indexes: '1_' }],
  ['cart/delete', { cart_key: '1_' }],
  ['cart/defaultCheck', {}],
  ['assist.Assist/lists', {}],
  ['card.card/useHit', { card_id: '11' }],
  ['activityCard/cardSelectList', { goods_id: '1' }],
  ['user.Coupon/lists', {}],
  ['user.Coupon/availableCoupon', {}],
])('whoever has to log in again hears so from %s', (route, params) => {
  expect(backend(route, { params: { token: 'run out', ...params } }).code).toBe(-1)
})

test('a guessed pickup code tells a stranger nothing', () => {
  const fetched = ask<{ data: { order_id: number }[] }>(SHOPPER, 'user.order/lists', { express_type: '2' })
  const code = `T${fetched.data[0].order_id}`
  const answers = [SHOPPER, NEWCOMER].map(
    (mobile) => send(mobile, 'merchant.index/codeDetail', { code }).code,
  )
  expect(answers).toEqual([1, 0])
})

test('whoever sells earns by what he buys himself, and his inviter by it too', () => {
  const names = ['阿远', '小禾', '陈一诺']
  const team = names.map((nickName, place) =>
    createUser({ nickName, mobile: `1390000006${place}`, dealer_user: 1 }),
  )
  shop.users.push(...team)
  const [first, second, third] = team
  bindToInviter(shop, second, first.user_id)
  bindToInviter(shop, third, second.user_id)
  bindToInviter(shop, first, third.user_id)
  third.nickName = '一诺'
  const [{ goods }] = shop.goods
  rewardSellers(shop, third, undefined, [{ goods, count: 1, paid: 10_000 }])
  const earned = team.map(({ user_id }) =>
    circleOf(shop, user_id).commissions.map((one) => [one.buyer.nickName, one.earned]),
  )
  expect(earned).toEqual([[], [['一诺', 400]], [['一诺', 800]]])
  expect(team.map(({ user_id }) => circleOf(shop, user_id).team.length)).toEqual([2, 1, 0])
})

test('whoever has no address is charged nothing for sending; then each merchant’s courier is paid', () => {
  const drip = { goods_id: '4', goods_sku_id: '' }
  interface Fees {
    express_price: string
    express_city_price: string
    packing_fee: string
  }
  const feesOf = (mobile: string) => {
    const { express_price, express_city_price, packing_fee } = ask<Fees>(mobile, 'order/buyNow', drip)
    return [express_price, express_city_price, packing_fee]
  }
  expect([feesOf(NEWCOMER), feesOf(SHOPPER)]).toEqual([
    ['0.00', '0.00', '0.00'],
    ['8.00', '5.00', '1.00'],
  ])
  for (const goods_id of ['4', '2064']) send(SHOPPER, 'cart/add', { goods_id, goods_sku_id: '' }, true)
  interface Cart extends Fees {
    goods_list: (Fees & { goods_list: unknown[] })[]
  }
  const lines = ask<{ goods_list: { goods_list: { goods_id: string; goods_sku_id: string | null }[] }[] }>(
    SHOPPER,
    'cart/lists',
  ).goods_list.flatMap(({ goods_list: rows }) => rows)
  const cart_indexes = lines.map(({ goods_id: id, goods_sku_id: sku }) => `${id}_${sku ?? ''}`).join()
  const cart = ask<Cart>(SHOPPER, 'order/cart', { cart_indexes })
  const sum = (read: (fees: Fees) => string) =>
    money(cart.goods_list.reduce((total, shop) => total + cents(read(shop)), 0))
  expect(cart.goods_list).toHaveLength(2)
  expect([cart.express_city_price, cart.packing_fee]).toEqual([
    sum(({ express_city_price: fee }) => fee),
    sum(({ packing_fee: fee }) => fee),
  ])
})

test('neighbours read what their new leader has applied with, and whoever has to fetch something is reminded', () => {
  const [LEADER, BUYER, OTHER] = ['13811110003', '13811110004', NEWCOMER]
  for (const mobile of [LEADER, BUYER])
    send('', 'user.H5/register', { mobile, password: 'abc123', verCode: '123456' }, true)
  const name = { user_name: '王桂兰', phone: '13955556666' }
  const place = {
    community: '翠苑二区',
    detail: '学院路 60 号',
    province_id: '330000000',
    city_id: '330100000',
  }
  send(LEADER, 'cgp.RegApply/apply', { ...name, ...place }, true)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 180_000 })
  ask(LEADER, 'cgp.Regapply/applyStatus')
  const { data: near } = ask<{ data: { reg_id: number }[] }>(BUYER, 'cgp.Reg/nearbyReg', {
    detail: '翠苑二区',
  })
  expect(near).toMatchObject([{ name: name.user_name, phone: name.phone }])

  send(BUYER, 'cgp.Reg/bindReg', { reg_id: near[0].reg_id })
  const basket = { goods_id: '3001', order_type: '1', cgp: '1', pay_type: 'wechat' }
  const { order_id } = send(BUYER, 'order/buyNow', basket, true).data as { order_id: number }
  for (const route of ['sample/paid', 'user.order/selfCheckOrder'])
    send(BUYER, route, { order_id: String(order_id) })
  vi.setSystemTime(Date.now() + 120_000)
  const { data: days } = ask<{ data: { stockTime: string }[] }>(LEADER, 'cgp.Reg/regStock')
  const [{ stockTime: day }] = days
  send(LEADER, 'cgp.Reg/confirm', { stockTime: String(Date.parse(day)), goods_ids: '3001' })
  send(LEADER, 'cgp.Reg/cgpReminder', { stock_time: day })
  const isReminded = (mobile: string) =>
    JSON.stringify(ask(mobile, 'user.InMail/getList')).includes('王桂兰提醒您')
  expect([BUYER, OTHER].map(isReminded)).toEqual([true, false])
  vi.useRealTimers()
})

test('a clerk searches the records of his store, and finds no other one to choose', () => {
  const stores = ask<{ name: string }[]>(CLERK, 'merchant.order/getStoreAndUser')
  expect(stores.map(({ name }) => name)).toEqual(['山茶与海·湖滨店'])
})
