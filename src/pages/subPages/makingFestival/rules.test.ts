import { expect, test } from 'vitest'
import type { Section } from './api'
import { countText } from './counts'
import { isOnSale } from './giftBag'
import { goodsSection, sectionAt } from './sections'

test.each([
  [9999, '9999'],
  ['10000', '10000'],
  [10001, '1w'],
  [15000, '1.5w'],
  [12345, '1.23w'],
  [-3, '0'],
  [undefined, '0'],
])('a count of %s reads %s', (count, text) => {
  expect(countText(count)).toBe(text)
})

test('the gift bag is sold from the start of the festival until its end', () => {
  const festival = { start_time: '100', end_time: 200 }
  const moments = [99999, 100000, 199999, 200000]
  expect(moments.map((now) => isOnSale(festival, now))).toEqual([false, true, true, false])
  expect(isOnSale({})).toBe(false)
})

const goods = (count: number) => Array.from({ length: count }, (_, index) => ({ goods_id: index + 1 }))
const periods = (status: number, ...counts: number[]) =>
  counts.map((count) => ({ start_time: 1798000000, status, goods: goods(count) }))
const section = (key: string, data: unknown[]): Section => ({ id: 1, key, data })

test.each([
  ['featured goods', section('sellerspecial', goods(5)), [4, 1], []],
  ['flash sales', section('seckill', periods(1, 6, 3)), [4, 2, 3], ['未开始', '未开始']],
  ['groups', section('makegroup', periods(1, 6)), [6], ['进行中']],
  ['groups to come', section('makegroup', periods(4, 1)), [1], ['未开始']],
  ['bargains that are over', section('bargaining', periods(4, 1)), [1], ['已结束']],
  ['an unknown state', section('seckill', periods(4, 1)), [1], ['']],
])('%s stand on pages of their own period', (_, given, sizes, states) => {
  const { listData = [], navListData = [] } = goodsSection(given) ?? {}
  expect(listData.map(({ length }) => length)).toEqual(sizes)
  expect(navListData.map(({ text }) => text)).toEqual(states)
})

test.each([
  ['above the first', [300, 900], 'a'],
  ['on the first', [-40, 500], 'a'],
  ['a hair below the line', [-400, 50.6], 'b'],
  ['past the last', [-900, -300], 'b'],
])('the tab of the section at the line is lit: %s', (_, [a, b], id) => {
  const places = [
    { id: 'b', top: b },
    { id: 'a', top: a },
  ]
  expect(sectionAt(places, 50)).toBe(id)
})
