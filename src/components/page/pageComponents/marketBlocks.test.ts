import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { app } from '@/common/app'
import { withQuery } from '@/platform/routes'
import DiyBargain from './DiyBargain.vue'
import DiyGroup from './DiyGroup.vue'
import DiyLottery from './DiyLottery.vue'

afterEach(() => vi.restoreAllMocks())

/** What a tap on each card opens, without the folders that all pages share. */
const tapAll = async (block: ReturnType<typeof mount>) => {
  const open = vi.spyOn(app, 'navigationTo').mockReturnValue(undefined)
  for (const card of block.findAll('article')) await card.trigger('click')
  return open.mock.calls.map(([{ url, query }]) =>
    withQuery(String(url), query).replace('pages/subPages/', ''),
  )
}

it('group offers open with their group; withdrawn ones are not shown', async () => {
  const offer = { goods_id: 9, image: null, goods_name: '龙井', group_number: 3, groups_price: '39.90' }
  const itemData = [{ ...offer, groups_id: 7 }, offer, { ...offer, status: 3 }]
  const block = mount(DiyGroup, { props: { itemStyle: { display: '2' }, itemData } })
  expect(await tapAll(block)).toEqual([
    'goods/index/index?goods_id=9&group_id=7',
    'goods/index/index?goods_id=9',
  ])
})

it('lotteries open with their current period', async () => {
  const peridosData = [
    { luck_id: 31, peridosOne: { luck_period_id: 12 } },
    { luck_id: 32, peridosOne: null },
  ]
  const block = mount(DiyLottery, { props: { itemStyle: { display: '4' }, peridosData } })
  expect(await tapAll(block)).toEqual([
    'drawlotter/index/index?luck_id=31&period_id=12',
    'drawlotter/index/index?luck_id=32',
  ])
})

it('shows what can be bargained for above the bargains under way', async () => {
  const item = { goods_id: 9, bargain_id: 3, image: [], end_time: Date.now() / 1000 + 60 }
  const itemData = [
    { ...item, is_use: 1, id: 40, spec_sku_id: '11_21', goods_name: '进行中', progress: 100 },
    { ...item, is_use: '2', goods_name: '可发起' },
    { ...item, is_use: 0 },
  ]
  const block = mount(DiyBargain, { props: { itemData } })
  expect(await tapAll(block)).toEqual([
    'goods/index/index?goods_id=9&bargain_id=3',
    'bargain/index/index?group_id=40&goods_id=9&goods_sku_id=11_21',
  ])
  expect(block.get('.cut-progress i').attributes('style')).toContain('95%')
  await block.setProps({ itemData: [] })
  expect(block.findAll('article')).toHaveLength(1)
  block.unmount()
})
