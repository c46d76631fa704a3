import { expect, test } from 'vitest'
import { createSpecs } from '../../../sample/records/goods'
import {
  choose,
  chosenTitles,
  findChosenSku,
  firstChoice,
  isComplete,
  isOutside,
  noChoice,
} from './skuChoice'

const { specData, sku } = createSpecs({ 杯型: ['中杯', '大杯'], 温度: ['热', '冰'] }, ([cup, heat]) => ({
  is_use: !(cup === '大杯' && heat === '冰'),
}))

test.each([
  ['all are sold', sku, '中杯 · 热'],
  ['the first is not, and they come in another order', sku.slice(1).reverse(), '中杯 · 冰'],
  ['of one size none is', sku.slice(2), '大杯 · 热'],
  ['none is', [], '中杯 · 热'],
])('the first that are sold together are proposed: %s', (_, sold, titles) => {
  const first = firstChoice(specData, (chosen) => findChosenSku(sold, chosen))
  expect(chosenTitles(specData, first)).toBe(titles)
})

test('a choice names its variant', () => {
  const first = ['11', '21']
  expect(findChosenSku(sku, first)?.title).toBe('中杯 热')
  const large = choose(first, 0, '12', false)
  expect([findChosenSku(sku, large)?.title, chosenTitles(specData, large)]).toEqual(['大杯 热', '大杯 · 热'])
})

test('in an activity a second tap takes back, and what takes no part is named', () => {
  const none = noChoice(specData)
  const large = choose(none, 0, '12', true)
  expect([
    isComplete(specData, large),
    isOutside(sku, large, 1, '22'),
    isOutside(sku, large, 1, '21'),
  ]).toEqual([false, true, false])
  expect(choose(large, 0, '12', true)).toEqual(none)
})
