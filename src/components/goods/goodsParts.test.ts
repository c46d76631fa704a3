import { describe, expect, it, vi } from 'vitest'
import { app } from '@/common/app'
import { withQuery } from '@/platform/routes'
import { createGoods } from '../../../sample/records/goods'
import { byDistance, commissionText, goodsQuery, openGoods } from './goodsParts'

describe('a tap on a goods item opens its page', () => {
  const ids = { spike_id: 5, group_id: 6, bargain_id: 7 }

  it.each([
    [{ activity_type: 1, ...ids }, 'goods_id=9&spike_id=5'],
    [{ activity_type: '2', ...ids }, 'goods_id=9&group_id=6'],
    [{ activity_type: 4, ...ids }, 'goods_id=9&bargain_id=7'],
    [{ activity_type: 3, ...ids }, 'goods_id=9'],
    [{ activity_type: 1, spike_id: '' }, 'goods_id=9'],
  ])('%j with %s', (given, query) => {
    const open = vi.spyOn(app, 'navigationTo').mockReturnValue(undefined)
    openGoods(goodsQuery(createGoods({ goods_id: 9, ...given })))
    const [goods] = open.mock.lastCall!
    expect(withQuery(String(goods.url), goods.query)).toBe(`pages/subPages/goods/index/index?${query}`)
  })
})

it('orders by distance, goods without one last, and leaves the list as it was', () => {
  const goods = ['3', '', '0.35', 12, 0.35].map((width, goods_id) => createGoods({ goods_id, width }))
  expect(byDistance(goods).map(({ goods_id: id }) => id)).toEqual([2, 4, 0, 3, 1])
  expect(goods[0].goods_id).toBe(0)
})

it.each([
  [{ dealer_tip: 1, dealer_money: '6.50' }, '返:¥6.50'],
  [{ dealer_tip: 1, dealer_money: '0.00' }, ''],
  [{ dealer_tip: '', dealer_money: '6.50' }, ''],
])('%j is labelled "%s"', (given, text) => {
  expect(commissionText(createGoods(given), '返')).toBe(text)
})
