import { expect, test } from 'vitest'
import {
  changeURLArg,
  deepGet,
  formatTime,
  getParams,
  getUrlParams,
  removeEmpty,
  scene_decode,
  util,
} from './util'

const base64 = (text: string) => new util.Base64().encode(text)

test.each<[unknown, Record<string, string>]>([
  ['a=1&b=2', { a: '1', b: '2' }],
  ['a%3D12%26b%3D%E6%9D%AD', { a: '12', b: '杭' }],
  [base64('{"a":7,"n":null,"b":"x","c":{}}'), { a: '7', n: '', b: 'x' }],
  [base64('{"a":"杭州"}').replace(/=+$/, ''), { a: '杭州' }],
  ['100%', {}],
  ['a=100%', { a: '100%' }],
  ['=1&x', {}],
  [undefined, {}],
  [12, {}],
])('the scene %j of a code holds %j', (scene, record) => {
  expect(scene_decode(scene)).toEqual(record)
})

test('texts of any language survive the way to the back end', () => {
  expect(new util.Base64().decode(base64('杭州 🍜 "a"'))).toBe('杭州 🍜 "a"')
})

test.each([
  ['p', 'a', 1, 'p?a=1'],
  ['p?a=1&b=2', 'a', 'x=y', 'p?a=x=y&b=2'],
  ['p?ab=1', 'a', 2, 'p?ab=1&a=2'],
])('%s with %s=%s', (url, key, value, changed) => {
  expect(changeURLArg(url, key, value)).toBe(changed)
})

test('arguments of a link', () => {
  const link = 'p?a=1%202&b=x=y&a=3'
  expect([
    getParams('a', link),
    getParams('a', link, true),
    getParams('constructor', link),
    getUrlParams(link).b,
    util.qureyDecode('p%3Fa%3D1').a,
  ]).toEqual(['1%202', '1 2', undefined, 'x=y', '1'])
})

test('a path into a record never fails', () => {
  const record = { sku: [{ price: 0, image: null }], 'dealer/index': { 'a.b': 'x' } }
  expect([
    deepGet(record, 'sku.0.price', 5),
    deepGet(record, 'sku[0].image', 'none'),
    deepGet(record, 'sku.3.price.cents', 'none'),
    deepGet(undefined, 'a', 'none'),
    deepGet(record, '', 'none'),
    deepGet(record, 'dealer/index[a.b]'),
    deepGet(record, ['dealer/index', 'a.b']),
  ]).toEqual([0, 'none', 'none', 'none', 'none', 'x', 'x'])
})

test('0 and false are no empty values', () => {
  expect(removeEmpty({ a: 0, b: false, c: '', d: null, e: undefined, f: '0' })).toEqual({
    a: 0,
    b: false,
    f: '0',
  })
})

test.each([
  ['10.00', 10],
  ['0.50', 0.5],
  ['1,288.00', 1288],
  [0.1 + 0.2, 0.3],
  ['123456789.01', 123456789.01],
  ['', 0],
  [null, 0],
])('the amount %j reads %j', (amount, shown) => {
  expect(util.removePoint(amount)).toBe(shown)
})

test('what the back end left out is empty', () => {
  expect([
    util.chunk([1, 2, 3], 2),
    util.chunk(null, 4),
    util.objectValues(undefined),
    util.getUrlParams(null),
    util.removeEmpty(null),
  ]).toEqual([[[1, 2], [3]], [], [], {}, {}])
})

test('times of the back end, in the form that a page asks for', () => {
  const seconds = new Date(2026, 4, 1, 9, 5, 7).getTime() / 1000
  expect([
    formatTime(Date.parse('2026-05-01T00:00+08:00') / 1000 + 0.5, 'date', '.'),
    formatTime(Date.parse('2026-05-01T23:59+08:00') / 1000, 'date', '.'),
    formatTime(String(seconds)),
    formatTime(seconds, 'rule').slice(-5),
    formatTime(seconds, 'normal'),
    formatTime(''),
    formatTime('0', 'date'),
  ]).toEqual(['2026.05.01', '2026.05.01', '2026-05-01 09:05:07', '09:05', '05月01 09:05', '', ''])
})

test('nobody has the phone number 0', () => {
  const mobiles = [undefined, null, '', 0, '0', '13800000000']
  expect(mobiles.map(util.isEmptyMobile)).toEqual([true, true, true, true, true, false])
})
