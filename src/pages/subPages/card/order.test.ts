import { expect, test } from 'vitest'
import type { CardOnSale } from './api'
import { faultOf, proposedCard, readOptions, toCardOrder, totalOf } from './order'

const whole: CardOnSale = { card_id: 7, type: '1', unit_price: '168.00', number: 10 }
const single: CardOnSale = { card_id: 8, type: '2', unit_price: '12.35' }
const form = { number: '3', user_name: '林小满', mobile: '13800000000' }

test.each([
  [whole, '', '168.00'],
  [single, '3', '37.05'],
  [single, '', ''],
  [single, '-3', ''],
  [single, '2.5', ''],
  [single, '1e3', ''],
  [{ card_id: 9, type: 2 }, '3', ''],
  [undefined, '3', ''],
])('%o by %s costs "%s"', (card, count, total) => {
  expect(totalOf(card, count)).toBe(total)
})

test.each([
  [undefined, form, '请先选择卡包'],
  [single, { ...form, number: '-3', user_name: '' }, '请填次数'],
  [single, { ...form, number: '0' }, '请填次数'],
  [whole, { ...form, number: '', user_name: '', mobile: '' }, '请填写姓名'],
  [whole, { ...form, mobile: '' }, '请填写手机号'],
  [whole, { ...form, mobile: '12800000000' }, '手机号码格式不正确'],
  [single, form, ''],
])('the first fault is told: %#', (card, filled, fault) => {
  expect(faultOf(card, filled)).toBe(fault)
})

test('only what is bought by count sends how much of it, as a number', () => {
  expect(toCardOrder(single, form, 9)).toMatchObject({ card_id: 8, number: 3, referee_id: 9 })
  expect(toCardOrder(whole, form, 9)).not.toHaveProperty('number')
})

test('a card that leaves the sale leaves its order too, which the open payment sheet is about', () => {
  expect(toCardOrder(undefined, form, 9).card_id).toBeUndefined()
})

test('a printed code opens the page as plain keys do, which win over it', () => {
  const scene = encodeURIComponent('s=4&c=41&f=5&a=1001&m=1')
  const read = { card_class_id: '4', card_id: '41', free_id: '5', referee_id: '1001', from: 'free' }
  expect(readOptions({ scene })).toEqual(read)
  expect(readOptions({ scene, card_id: '42' })).toEqual({ ...read, card_id: '42' })
})

test.each([
  [[whole, single], {}, whole],
  [[whole, single], { card_id: '8' }, single],
  [[whole], { card_id: '8' }, whole],
  [[whole], { card_id: '8', from: 'free' }, null],
  [[], {}, undefined],
])('which card the page proposes: %#', (cards, options, proposed) => {
  expect(proposedCard(cards, options)).toBe(proposed)
})
