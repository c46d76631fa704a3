/*
 * Mounts one goods row of an order and checks the after-sale label, which depends on the `refund`
 * state and on wording fetched through `app._postP`. States arrive as numbers or strings and must
 * read alike. A failed request must not take the button away, so built-in wording steps in.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { app } from '@/common/app'
import ListGoodsItem from './ListGoodsItem.vue'

/**
 * 退款 here differs from the built-in 申请售后, so a test can tell which wording was used.
 */
const TEXTS = { refundingText: '退款中', refundedText: '已退款', applyRefundText: '退款' }
const goodsData = { order_goods_id: 7, order_id: 3, goods_name: '龙井', goods_price: '98.00', total_num: 2 }

afterEach(() => vi.restoreAllMocks())

const mountRow = async (refund: number | string, answer: Promise<unknown>) => {
  const ask = vi.spyOn(app, '_postP').mockReturnValue(answer as never)
  const row = mount(ListGoodsItem, { props: { goodsData, refund } })
  await flushPromises()
  return { row, ask }
}

it.each([
  [1, '退款'],
  ['2', '退款中'],
  [3, '已退款'],
  [0, ''],
])('after-sale state %j reads "%s"', async (refund, text) => {
  const { row } = await mountRow(refund, Promise.resolve({ data: { notToutiao: TEXTS } }))
  expect(row.find('.attributes').text()).toBe(text)
})

it('asks nothing for a row without after-sale', async () => {
  const { ask } = await mountRow(-1, Promise.resolve(null))
  expect(ask).not.toHaveBeenCalled()
})

it('offers the after-sale though the request was lost, and keeps the tap to itself', async () => {
  const open = vi.spyOn(app, 'navigationTo').mockReturnValue(undefined)
  const { row } = await mountRow(1, Promise.reject(undefined))
  const button = row.get('button')
  expect(button.text()).toBe('申请售后')
  const onRow = vi.fn()
  // A native listener on the root element hears whatever bubbles up from the button, so it stays
  // silent only if the button stops the click.
  row.element.addEventListener('click', onRow)
  await button.trigger('click')
  const url = 'pages/subPages/order/refund/apply/apply'
  expect(open).toHaveBeenCalledWith({ url, query: { order_goods_id: 7, order_id: 3 } })
  expect(onRow).not.toHaveBeenCalled()
})
