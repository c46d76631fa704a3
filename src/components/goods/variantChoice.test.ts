import { expect, test } from 'vitest'
import { createGoods, createSpecs } from '../../../sample/records/goods'
import { variantChoice, type Offer } from './variantChoice'

const drink = createSpecs({ 杯型: ['中杯', '大杯'], 冰量: ['少冰', '去冰'] })

test.each([
  ['the same, in another order', { sku: [...drink.sku].reverse() }, '大杯 · 去冰'],
  ['without that variant', { sku: drink.sku.slice(0, 3) }, ''],
  ['others', { goods_id: 4 }, '中杯 · 少冰'],
])('somebody has picked a variant; the goods come again, %s', (_, given, titles) => {
  const goods = createGoods({ goods_id: 3, spec_type: 20, sku: drink.sku })
  const offer: Offer = { goods, specs: drink.specData, group: null, isActivity: false }
  const choice = variantChoice(
    () => offer,
    () => {},
  )
  choice.renew()
  choice.tapItem(0, 12)
  choice.tapItem(1, 22)
  Object.assign(goods, given)
  choice.renew()
  expect(choice.titles).toBe(titles)
})
