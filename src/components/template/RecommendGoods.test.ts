import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { app } from '@/common/app'
import { createGoods, createSku } from '../../../sample/records/goods'
import GoodsListV2 from '../page/pageComponents/GoodsListV2.vue'
import Copyright from './Copyright.vue'
import RecommendGoods from './RecommendGoods.vue'

afterEach(() => vi.restoreAllMocks())

const mountWith = async (data: unknown[], props = {}) => {
  const ask = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data })
  const section = mount(RecommendGoods, { props })
  await flushPromises()
  return { section, asked: ask.mock.calls[0] }
}

it.each([
  [
    { goodsId: 5, params: { goods_id: 9, transport_type: 20 } },
    'goods/recommendGoods',
    { goods_id: 9, coupon_id: '', bargain_id: -1, transport_type: 20, no_login: 1 },
  ],
  [
    { goodsId: 5, activeId: { bonus_id: 4 } },
    'redenvelopes.Redenvelopes/getRecommendGoods',
    { bonus_id: 4, no_login: 1 },
  ],
])('asks for %j', async (props, route, params) => {
  expect((await mountWith([], props)).asked).toEqual([route, params])
})

it('shows the price of the cheapest way to buy, and nothing that is missing', async () => {
  const rows = [
    createGoods({ spec_type: 20, goods_min_price: '18.00', sku: [createSku({ goods_price: '22.00' })] }),
    { goods_id: 2, goods_name: '没有规格' },
    createGoods({ goods_price: '9.90' }),
  ]
  const { section } = await mountWith(rows)
  const cards = section.getComponent(GoodsListV2).props('itemData')
  expect(cards.map(({ goods_price: price }) => price)).toEqual(['18.00', '', '9.90'])
  expect(cards[1]).toMatchObject({ goods_image: '', line_price: '' })
  expect(section.emitted('onReady')).toHaveLength(1)
  expect(section.findComponent(Copyright).exists()).toBe(true)
})

it('keeps two goods and no footer beside sold-out goods', async () => {
  const { section } = await mountWith([createGoods(), createGoods(), createGoods()], { soldoutype: 1 })
  expect(section.findAll('article')).toHaveLength(2)
  expect(section.findComponent(Copyright).exists()).toBe(false)
})

it('stays away without goods', async () => {
  const { section } = await mountWith([])
  expect(section.text()).toBe('')
  expect(section.emitted('onReady')).toBeUndefined()
})
