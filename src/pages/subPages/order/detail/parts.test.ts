import { flushPromises, mount, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { askOrLeave } from '@/common/askOrLeave'
import type { Order, OrderCode, OrderGoods } from '@/components/order/api'
import WriteOffDesk from '@/pages/mainPages/order/selfcancel.vue'
import CodeOrderCard from '@/pages/subPages/order/selfcancel/components/CodeOrderCard.vue'
import { OpenPage } from '@/platform/pages'
import OrderDetailPage from '../detail.vue'

vi.mock('@/common/askOrLeave')

afterEach(() => vi.restoreAllMocks())

const DAY = 24 * 60 * 60
const now = Math.round(Date.now() / 1000)
const WORDS = { refundingText: '售后中', refundedText: '售后完成', applyRefundText: '申请售后' }

const answer = (data: unknown) => ({ code: 1, data: structuredClone(data) }) as never

/** `returnable`: the goods rows of which a code can still be given back. */
const serve = (order: Order, returnable: unknown[] = []) => {
  const desk = { ...order, order: { order_no: 'A1' }, storeList: [] }
  vi.spyOn(app, '_getP').mockImplementation(async (route, asked) => {
    if (route !== 'User.Refund/getOrderDetail') return answer(order)
    const is_can_refund = returnable.includes(asked?.order_goods_id) ? 1 : 0
    return answer({ order_vercode: [{ vercode_id: 1, is_can_refund }] })
  })
  vi.spyOn(app, '_postP').mockImplementation(async (route) =>
    answer(route === 'order/getRefundShowText' ? { notToutiao: WORDS } : null),
  )
  vi.mocked(askOrLeave).mockImplementation(async () => answer(desk))
}

/** What stands beside each of the goods, how codes are called, and what the merchant can tap. */
const readDetail = async (showType: string) => {
  const $page = new OpenPage(`pages/subPages/order/detail?order_id=1&showType=${showType}`)
  const own = ['GoodsRows', 'ListGoodsItem', 'CodeList', 'DeliveryRows', 'MerchantButtons']
  const stubs = { PageLoading: true, ...Object.fromEntries(own.map((name) => [name, false])) }
  const page = shallowMount(OrderDetailPage, { global: { mocks: { $page }, stubs } })
  $page.run('load', { order_id: '1', showType })
  $page.run('show')
  await flushPromises()
  await flushPromises()
  const texts = (selector: string) => page.findAll(selector).map((one) => one.text())
  const rows = page.findAll('.attributes').map((one) => one.findAll('.line-1 ~ *')[0]?.text() ?? '')
  const codes = [...texts('.row-between.code > span'), ...texts('.row-between:has(> .code)')]
  return { rows, codes, buttons: texts('footer .btn') }
}

const readDesk = async () => {
  const $page = new OpenPage('pages/mainPages/order/selfcancel?code=1')
  const stubs = { PageLoading: true, CodeBoxes: false }
  const desk = shallowMount(WriteOffDesk, { global: { mocks: { $page }, stubs } })
  $page.run('load', { code: '1' })
  await flushPromises()
  return desk.findAll('.code').length
}

const FREE = [0, 0]
const USED = [0, 1]
const ASKED = [10, 0]
const BACK = [0, 2]
/** A back end may leave the number there when the money is back. */
const BACK_STILL_ASKED = [10, 2]

const codesIn = (states: number[][]): OrderCode[] =>
  states.map(([is_refund, check_status], index) => {
    return { vercode_id: index + 1, code: `C${index}`, is_refund, check_status, end_time: '-1' }
  })

const order = (given: Partial<Order>): Order => ({
  order_id: 1,
  is_refund: 10,
  pay_status: { value: 20 },
  delivery_status: { value: 10 },
  receipt_status: { value: 10 },
  after_sale_minutes: 7,
  goods: [row()],
  ...given,
})

const row = (refund?: number): OrderGoods => ({
  goods_id: 1,
  total_num: 1,
  goods: { after_sales: 20 },
  refund: refund ? { status: refund } : null,
})

const [APPLY, UNDER_WAY, DONE] = ['申请售后', '售后中', '售后完成']

test.each<[string, number[][], string, number]>([
  ['none used', [FREE, FREE], APPLY, 2],
  ['one used', [USED, FREE], APPLY, 1],
  ['all used', [USED, USED], '', 0],
  ['one asked back', [ASKED, FREE], UNDER_WAY, 1],
  ['all asked back', [ASKED, ASKED], UNDER_WAY, 0],
  ['one refunded', [BACK, FREE], APPLY, 1],
  ['the only one refunded', [BACK_STILL_ASKED], DONE, 0],
  ['all refunded', [BACK, BACK_STILL_ASKED], DONE, 0],
  ['one used, one refunded', [USED, BACK], '', 0],
  ['one used, one asked back', [USED, ASKED], UNDER_WAY, 0],
])('vouchers, %s', async (_, states, mark, usable) => {
  const vercode = codesIn(states)
  serve(order({ express_type: 3, vercode }))
  const buyer = await readDetail('')
  expect(buyer.rows).toEqual([mark])
  expect(buyer.codes.filter((text) => text === '未核销').length).toBe(usable)
  const merchant = await readDetail('business')
  expect(merchant.rows).toEqual([mark === APPLY ? '' : mark])
  expect(merchant.buttons).toEqual(usable ? ['一键核销'] : [])
  expect(await readDesk()).toBe(usable)
  const own = { order_no: 'A1', goods_id: 1, code: vercode as [] }
  const card = mount(CodeOrderCard, { props: { order: own, ticked: [] } })
  expect(card.findAll('.code[role=checkbox]').length).toBe(usable)
})

test('of two different vouchers, one used, only the other can be given back', async () => {
  const goods = [11, 12].map((order_goods_id) => ({ ...row(), order_goods_id }))
  serve(order({ express_type: 3, goods, vercode: codesIn([USED, FREE]) }), [12])
  expect((await readDetail('')).rows).toEqual(['', APPLY])
})

const RECEIVED = { delivery_status: 20, receipt_status: 20 }

test.each<[string, Partial<Order>, string[], string?]>([
  ['a parcel, one of two refunded', { is_refund: 20, goods: [row(3), row(2)] }, [DONE, APPLY]],
  ['one refunded, the other never asked for', { is_refund: '20', goods: [row(3), row()] }, [DONE, APPLY]],
  [
    'one refunded, one refused, long after they came',
    { ...RECEIVED, is_refund: 20, receipt_time: now - 90 * DAY, goods: [row(3), row(2), row()] },
    [DONE, APPLY, ''],
  ],
  ['one asked back', { is_refund: 20, goods: [row(1), row(2)] }, [UNDER_WAY, APPLY]],
  ['all refunded', { is_refund: 30, goods: [row(3), row(3)] }, [DONE, DONE]],
  ['one refused, the other never asked for', { is_refund: 20, goods: [row(2), row()] }, [APPLY, APPLY]],
  ['nobody knows which', { is_refund: 20, goods: [row(), row()] }, ['', '']],
  ['to fetch', { express_type: 2 }, [APPLY], '待提货'],
  [
    'to fetch, one refunded',
    { express_type: 2, is_refund: 20, goods: [row(3), row(2)] },
    [DONE, APPLY],
    '待提货',
  ],
  [
    'to fetch, one asked back',
    { express_type: 2, is_refund: 20, goods: [row(1), row(2)] },
    [UNDER_WAY, APPLY],
    '售后中',
  ],
  [
    'to fetch, all refunded',
    { express_type: 2, is_refund: 30, goods: [row(3), row(3)] },
    [DONE, DONE],
    '已退款',
  ],
  [
    'fetched, one refunded, one refused',
    { ...RECEIVED, express_type: 2, is_refund: 20, goods: [row(3), row(2), row()] },
    [DONE, APPLY, ''],
    '已提货',
  ],
])('goods: %s', async (_, given, marks, state = '') => {
  serve(order({ express_type: 1, store: { code: 'T1' }, ...given }))
  const buyer = await readDetail('')
  expect(buyer.rows).toEqual(marks)
  expect(buyer.codes.join()).toBe(state && `T1${state}`)
  const merchant = await readDetail('business')
  expect(merchant.rows).toEqual(marks.map((mark) => (mark === APPLY ? '' : mark)))
  expect(merchant.buttons).toEqual(state === '待提货' || state === '售后中' ? ['一键核销'] : [])
})
