import { expect, test } from 'vitest'
import type { State } from './records'
import { choicesOf, isOff, isOn, isSame, isZero, listOf, pageWithLists, withLists } from './values'

interface Goods {
  name?: string
  image?: { file_path: string }[]
  sku?: { days?: string[] }
}

test('an empty list is a list however the back end writes it, and nothing else becomes one', () => {
  const read = (goods: unknown) =>
    withLists({ goods } as { goods: Goods[] }, 'goods', 'goods.image', 'goods.sku.days').goods
  expect(read('')).toEqual([])
  expect(read({})).toEqual([])
  expect(read(undefined)).toBe(undefined)
  expect(read('售完')).toBe('售完')
  expect(read({ name: '茶' })).toEqual({ name: '茶' })
  expect(read([{ image: '' }, { image: {}, sku: { days: '' } }, { sku: '' }, {}])).toEqual([
    { image: [] },
    { image: [], sku: { days: [] } },
    { sku: '' },
    {},
  ])
  expect(read({ 1: { image: { 0: 'a', 2: 'b' } }, 3: { image: ['c'] } })).toEqual([
    { image: ['a', 'b'] },
    { image: ['c'] },
  ])
  expect(read([{ image: { 1: { 1: 9, 2: 17 } } }])).toEqual([{ image: [[9, 17]] }])
  expect(withLists({ 2: { goods: '' } } as unknown as { goods: Goods[] }[], 'goods')).toEqual([{ goods: [] }])
  expect(withLists(null as { goods: Goods[] } | null, 'goods')).toBe(null)
})

test('a page of a long list has rows, also when none were sent', () => {
  const rows = (data: unknown) => pageWithLists({ data } as { data: Goods[] }, 'image').data
  expect([rows(''), rows({}), rows(undefined)]).toEqual([[], [], []])
  expect([rows({ 1: { image: {} } }), listOf({ 4: 'a' } as never)]).toEqual([[{ image: [] }], ['a']])
  expect(rows([{ image: '' }])).toEqual([{ image: [] }])
})

test('a state may come as nothing where its number is 0, and one that was not sent is none', () => {
  const states = [{ state: 0 }, { state: '0' }, { state: '' }, { state: null }]
  expect(states.every((record) => isZero(record, 'state'))).toBe(true)
  expect([{ state: 10 }, {}, null].some((record) => isZero(record, 'state'))).toBe(false)
})

test('a switch is on or off, however it is written', () => {
  for (const on of [1, '1', true])
    expect([isOn(on), isSame(on, 1), isSame(on, 0)]).toEqual([true, true, false])
  for (const off of [0, '0', false, '', null, undefined])
    expect([isOn(off), isSame(off, 1)]).toEqual([false, false])
  expect([{ open: null }, { open: '0' }, {}, undefined].map((shop) => isOff(shop, 'open'))).toEqual([
    true,
    true,
    false,
    false,
  ])
  expect([isSame(false, '0'), isSame('', 0), isSame(null, null)]).toEqual([true, false, false])
})

test('a state is compared with its own numbers alone', () => {
  const order: { status?: State<1 | 2> } = { status: '2' }
  expect(isSame(order.status, 2)).toBe(true)
  // @ts-expect-error It never is 7.
  expect(isSame(order.status, 7)).toBe(false)
})

test.each([
  [
    ['a', 2],
    ['a', 2],
  ],
  [{ 1: 'a', 3: 'b' }, ['a', 'b']],
  ['["a","b"]', ['a', 'b']],
  ['{"2":"a"}', ['a']],
  ['a, b', ['a', 'b']],
  ['10', ['10']],
  [10, [10]],
  ['', []],
  ['null', []],
  [{}, []],
  [undefined, undefined],
  ['["a",', undefined],
  [{ a: 1 }, undefined],
  [[{ id: 1 }], undefined],
])('of %j the choices %j are ticked', (written, choices) => {
  expect(choicesOf(written)).toEqual(choices)
})
