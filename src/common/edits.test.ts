import { expect, test } from 'vitest'
import { OpenPage } from '@/platform/pages'
import { Edits, merged, withoutUnread } from './edits'

const one = { id: 1, price: '18.00', stock: 10 }
const two = { id: '2', price: '22.00', stock: 5 }

test.each<[string, read: unknown, now: unknown, typed: unknown, sent: unknown, clashes?: number]>([
  [
    'nobody has typed it',
    { name: '拿铁', stock: 10 },
    { name: '拿铁', stock: 7 },
    { name: '热拿铁', stock: 10 },
    { name: '热拿铁', stock: 7 },
  ],
  [
    'typed as it was, written otherwise',
    one,
    { ...one, price: 25 },
    { ...one, price: '18' },
    { ...one, price: 25 },
  ],
  ['a hole that is still one', { text: undefined }, { text: '' }, { text: '新' }, { text: '新' }],
  ['leading zeros count', { code: '0123' }, { code: '0123' }, { code: '123' }, { code: '123' }],
  [
    'typed over what has changed itself',
    one,
    { ...one, stock: 7 },
    { ...one, stock: '88' },
    { ...one, stock: 7 },
    1,
  ],
  ['both the same', one, { ...one, stock: 88 }, { ...one, stock: '88' }, { ...one, stock: '88' }],
  [
    'rows in another order',
    [one, two],
    [{ ...two, stock: 4 }, one],
    [{ ...one, price: '19' }, two],
    [
      { ...two, stock: 4 },
      { ...one, price: '19' },
    ],
  ],
  ['rows added by both', [1, 2], [1, 2, 3], [1, '2', 4], [1, '2', 3, 4]],
  ['rows taken out by both', [1, 2, 3], [2, 3], [1, 2], [2]],
  ['a changed row that others have taken out', [one, two], [one], [one, { ...two, stock: 1 }], [one], 1],
  [
    'a row without an id',
    [{ stock: 10 }],
    [{ stock: 7, sold: 3 }],
    [{ stock: 10, price: '9' }],
    [{ stock: 7, sold: 3, price: '9' }],
  ],
  [
    'rows that share an id',
    [
      { id: 0, stock: 10 },
      { id: 0, stock: 5 },
    ],
    [
      { id: 0, stock: 7 },
      { id: 0, stock: 5 },
    ],
    [
      { id: 0, stock: 10 },
      { id: 0, stock: 9 },
    ],
    [
      { id: 0, stock: 7 },
      { id: 0, stock: 9 },
    ],
  ],
])('%s', (_, read, now, typed, sent, clashes = 0) => {
  let count = 0
  expect(merged(read, now, typed, { onClash: () => (count += 1) })).toEqual(sent)
  expect(count).toBe(clashes)
})

test('without anybody to tell, what was typed counts', () => {
  expect(merged('周', '周末', '工作日')).toBe('工作日')
})

const page = new OpenPage('pages/subPages/goodsManage/edit')

test('a reading that comes late is left out', async () => {
  const answers: ((value: number) => void)[] = []
  const taken: unknown[] = []
  const load = new Edits().follow({
    page,
    load: () => new Promise<number>((resolve) => answers.push(resolve)),
    take: (now, before) => taken.push([now, before]),
    faultOf: () => '',
  })
  const readings = [load(), load()]
  answers[1](2)
  answers[0](1)
  await Promise.all(readings)
  const third = load()
  answers[2](3)
  await third
  expect(taken).toEqual([
    [2, undefined],
    [3, 2],
  ])
})

test.each<[string, before: object, now: object, taken?: object]>([
  ['nothing, or no rows', { name: '拿铁', rows: [one], total: 8 }, { name: undefined, rows: [] }],
  [
    'a row without a member',
    { rows: [one, two] },
    { rows: [{ id: '2', stock: 5 }, one] },
    { rows: [two, one] },
  ],
  [
    'nothing where something always stands',
    { status: 1, price: '18.00', file: 'https://x/1.png', power: '["hxorder"]' },
    { status: '', price: '', file: '', power: '' },
  ],
  ['a row without its id', { rows: [one, two] }, { rows: [{ price: undefined }] }],
  [
    'an emptied text and a row less',
    { text: '新', rows: [one, two] },
    { text: '', rows: [two] },
    { text: '', rows: [two] },
  ],
])('a record that is read again with %s', async (_, before, now, taken = before) => {
  const answers = [before, now]
  const load = new Edits().follow({
    page,
    load: async () => answers.shift(),
    take: () => undefined,
    faultOf: () => '',
    ids: { rows: 'id' },
  })
  await load()
  expect(await load()).toEqual(taken)
})

test('what has neither been read nor typed is not sent', () => {
  const untouched = { name: '林', status: 0, power: [], note: '' }
  const typed = { ...untouched, power: ['hxorder'], note: '早班' }
  expect(withoutUnread(typed, untouched, { name: '林', note: '' })).toEqual({
    name: '林',
    power: ['hxorder'],
    note: '早班',
  })
})
