import { flushPromises, shallowMount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import type { Order, OrderCode } from '@/components/order/api'
import { OpenPage } from '@/platform/pages'
import OrderCodePage from './confirm.vue'
import CodeSwipe from './confirm/components/CodeSwipe.vue'

const code = (text: string, given: Partial<OrderCode> = {}): OrderCode => ({
  vercode_id: text,
  code: text,
  check_status: 0,
  is_refund: 0,
  end_time: '-1',
  ...given,
})

/** Opens the page of an order; `asked` lists the codes whose pictures it has asked for. */
const open = async (order: Order) => {
  const asked: unknown[] = []
  vi.spyOn(app, '_getP').mockImplementation(async (route, params) => {
    if (route === 'user.order/detail') return { code: 1, data: { ...order } } as never
    asked.push(params?.code)
    return { code: 1, data: `picture ${params?.code}` } as never
  })
  const $page = new OpenPage('pages/mainPages/order/confirm?order_id=1')
  const display = shallowMount(OrderCodePage, {
    global: { mocks: { $page }, stubs: { GroupedCode: false, PageLoading: true } },
  })
  const show = async () => {
    $page.run('show')
    await flushPromises()
  }
  $page.run('load', { order_id: '1' })
  await show()
  return { asked, display, show }
}

test('each code keeps its own picture, also after some were used or given back', async () => {
  const order: Order = {
    order_id: 1,
    express_type: 3,
    vercode_model: '2',
    goods: [{ goods_id: 1 }],
    vercode: [code('A'), code('B'), code('C')],
  }
  const { asked, display, show } = await open(order)
  const view = () => {
    const { slides, current } = display.getComponent(CodeSwipe).props()
    return [slides.map(({ picture }) => picture), current, display.get('.number').text()]
  }
  display.getComponent(CodeSwipe).vm.$emit('turn', 2)
  await flushPromises()
  expect(view()).toEqual([['picture A', '', 'picture C'], 2, 'C'])

  // C was used at the counter, and now stands behind the others. B was given back.
  order.vercode = [code('A'), code('B', { is_refund: 30 }), code('C', { check_status: 1 })]
  await show()
  expect(view()).toEqual([['', 'picture C'], 1, 'C'])
  expect(asked).toEqual(['A', 'C', 'C'])
})

test.each<[string, string, string, Partial<OrderCode>]>([
  ['B', 'a friend has used hers', 'A', { check_status: 1 }],
  ['B', "a friend's has been given back", 'A', { is_refund: 30 }],
  ['C', 'it has been used', 'B', { check_status: 1 }],
  ['C', 'it has been given back', 'B', { is_refund: 30 }],
])('B is in view: %s is there once %s', async (expected, _, changed, change) => {
  const codesOf = (given = {}) => ['A', 'B', 'C'].map((text) => code(text, text === changed ? given : {}))
  const order: Order = { order_id: 1, express_type: 3, vercode_model: '2', goods: [{ goods_id: 1 }] }
  order.vercode = codesOf()
  const { display, show } = await open(order)
  const swipe = display.getComponent(CodeSwipe)
  swipe.vm.$emit('turn', 1)
  await flushPromises()
  order.vercode = codesOf(change)
  await show()
  const { slides, current } = swipe.props()
  expect([display.get('.number').text(), slides[current].picture]).toEqual([expected, `picture ${expected}`])
})

test('the first code that can be used is in view, and no other is redeemed by the buyer', async () => {
  const vercode = [code('A', { is_refund: 10 }), code('B')]
  const { display } = await open({ order_id: 1, express_type: 3, goods: [{ goods_id: 1 }], vercode })
  const seen = () => [display.get('.number').text(), display.find('.btn-wide').exists()]
  expect(seen()).toEqual(['B', true])
  display.getComponent(CodeSwipe).vm.$emit('turn', 0)
  await flushPromises()
  expect(seen()).toEqual(['A', false])
})
