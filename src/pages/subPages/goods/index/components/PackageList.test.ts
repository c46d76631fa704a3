import { shallowMount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { createGoods, createSku } from '../../../../../../sample/records/goods'
import type { Sku } from '@/components/goods/goods'
import PackageList from './PackageList.vue'

test.each([
  ['the only one', [''], [['']]],
  ['one of two', ['', '22'], undefined],
])('a package without an id, %s', async (_, ids, bought) => {
  const sku = ids.map((spec_sku_id) => createSku({ spec_sku_id }))
  const list = shallowMount(PackageList, { props: { goods: createGoods({ is_meal: 1, sku }) } })
  await list.get('.btn').trigger('click')
  expect(list.emitted('buy')).toEqual(bought)
})

test.each([
  ['0', true],
  [undefined, false],
])('a package with a stock of %s is sold out: %s', (stock_num, isSoldOut) => {
  const sku = [{ ...createSku(), stock_num } as Sku]
  const list = shallowMount(PackageList, { props: { goods: createGoods({ is_meal: 1, sku }) } })
  expect(list.get('.btn').attributes('disabled') !== undefined).toBe(isSoldOut)
})
