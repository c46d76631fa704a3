import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { createSpecs } from '../../../../../../sample/records/goods'
import SpecificationsPopup from './SpecificationsPopup.vue'

const kindsOf = (goods_id: number, groups: Record<string, string[]>) => {
  const { specData: skuData, sku } = createSpecs(groups)
  return { skuData, sku: sku.map((one) => ({ ...one, goods_id })) }
}
const coffee = kindsOf(1, { 杯型: ['中杯', '大杯'], 温度: ['热', '冰'] })
const soup = kindsOf(2, { 份量: ['小份', '大份'] })

test('nothing can be counted before its kind is known; other goods begin with the first kind that is sold, the same ones go on', async () => {
  const popup = mount(SpecificationsPopup, {
    props: { value: true, skuData: [], sku: [] },
    global: { stubs: { CenterCard: { template: '<div><slot /></div>' } } },
  })
  const chosen = () => popup.findAll('[aria-checked=true]').map((item) => item.text())
  const buttons = () => popup.findAll('[role=group] button').map((button) => button.attributes('disabled'))
  const add = () => popup.get('[aria-label=增加]').trigger('click')
  expect(buttons()).toEqual(['', ''])
  await popup.setProps({ ...coffee, sku: coffee.sku.slice(1) })
  expect(chosen()).toEqual(['中杯', '冰'])
  await popup.findAll('[role=radio]')[1].trigger('click')
  await popup.setProps({ value: false })
  await popup.setProps({ value: true })
  expect(chosen()).toEqual(['大杯', '冰'])
  await add()
  await popup.setProps(soup)
  expect(chosen()).toEqual(['小份'])
  await add()
  // A kind that the merchant doesn't sell.
  await popup.setProps({ sku: soup.sku.slice(1) })
  expect(buttons()).toEqual(['', ''])
  expect(popup.text()).toContain('暂无库存')
  expect(popup.emitted('on-num-change')).toEqual([
    [{ num: 1, total_num: 0, goods_id: 1, goods_sku_id: '12_22' }],
    [{ num: 1, total_num: 0, goods_id: 2, goods_sku_id: '11' }],
  ])
})
