/*
 * Holds a template's price rows to their rules while they are corrected, checked, saved and merged
 * with a colleague's changes. Rows go straight into the functions of `tiers`; `correctEnd` changes
 * its row in place, so its test reads the row again afterwards.
 */
import { expect, test } from 'vitest'
import type { ChargingRule } from './api'
import { canAddTier, combined, correctEnd, savedTemplate, faultOf } from './tiers'

const tier = (min: number, max: number | string, price: string, type = 1): ChargingRule => ({
  min,
  max,
  price,
  type,
})

test('a range ends no earlier than it begins, with a whole hour, and may be its first hour alone', () => {
  // 3 lies before the start at 5 and is raised to it, '6.5' loses its half hour, and '' stays,
  // since it means an open end.
  const ends = [3, 5, '6.5', ''].map((max) => {
    const one = tier(5, max, '1')
    correctEnd(one)
    return one.max
  })
  expect(ends).toEqual([5, 5, 6, ''])
})

// The order of checks counts: 100.01 is refused for its price although the name is empty too. Rows
// behind the last priced one are cut off, so a begun row of type 0 passes, while in the gap the
// priced third row keeps the empty second one in.
test.each([
  ['a whole one', '工作日', [tier(1, '', '5')], ''],
  ['an hour for 100', '工作日', [tier(1, '', '100')], ''],
  ['an hour for 100.01', '', [tier(1, '', '100.01')], '您设置的每小时收费单价过高'],
  ['a dear stage', '工作日', [tier(1, '', '300', 2)], ''],
  ['no name', '', [tier(1, '', '5')], '请输入模板名称'],
  ['neither name nor price', '', [tier(1, '', '')], '至少输入一个价格'],
  ['a gap', '工作日', [tier(1, 4, '5'), tier(5, 8, ''), tier(9, '', '2')], '至少输入一个价格'],
  ['no price at all', '工作日', [tier(1, 4, ''), tier(5, '', '')], '至少输入一个价格'],
  ['a last row that was only begun', '工作日', [tier(1, 4, '5'), tier(5, '', '', 0)], ''],
  ['a price that is none', '工作日', [tier(1, 4, '5-8')], '请输入正确的数字'],
  ['no kind', '工作日', [tier(1, '', '5', 0)], '请选择收费模板类型'],
])('a template with %s', (_, name, tiers, refusal) => {
  expect(faultOf(name, tiers)?.text ?? '').toBe(refusal)
})

test('free hours can be taken away, and a row that was only begun is left out', () => {
  const loaded = { id: 7, name: '工作日', free_hours: '', free_time: 2 }
  const saved = savedTemplate({ form: loaded, tiers: [tier(1, '4', '5'), tier(5, '', '')] })
  // The loaded `free_time` of 2 must not survive: `free_hours` alone decides, and a template with
  // an id gets 0.
  expect(saved).toMatchObject({ id: 7, free_hours: 0, free_time: 0 })
  expect(JSON.parse(saved.rules as string)).toEqual([tier(1, 4, '5')])
  expect(savedTemplate({ form: { ...loaded, free_hours: '3' }, tiers: [] })).toMatchObject({
    free_hours: 3,
    free_time: 3,
  })
})

test('rows are added up to ten, each after a whole one', () => {
  const whole = tier(1, 4, '5')
  // In turn: a whole row, an open end that nothing can follow, a missing price, and ten rows
  // already.
  expect([[whole], [tier(1, '', '5')], [tier(1, 4, '')], Array(10).fill(whole)].map(canAddTier)).toEqual([
    ...[true, false, false, false],
  ])
})

const read = [tier(1, 4, '5'), tier(5, '', '8')]
const closed = [read[0]]

// Columns: rows as they stand now, as typed, as expected, whether they clash, and the common start
// if it isn't `read`. A typed row from 5 can't follow an end at 3, as 3 + 1 is 4, so the current
// rows win.
test.each<[string, ChargingRule[], ChargingRule[], ChargingRule[], number, ChargingRule[]?]>([
  [
    'another row',
    [tier(1, 4, '6'), read[1]],
    [read[0], tier(5, '', '9')],
    [tier(1, 4, '6'), tier(5, '', '9')],
    0,
  ],
  [
    'the open end',
    [read[0], tier(5, '', '8')],
    [tier(1, 4, '6'), tier(5, 8, '8')],
    [tier(1, 4, '6'), tier(5, '', '8')],
    0,
    [read[0], tier(5, 8, '8')],
  ],
  [
    'the same price',
    [read[0], tier(5, '', '7')],
    [tier(1, 4, '6'), tier(5, '', '9')],
    [tier(1, 4, '6'), tier(5, '', '7')],
    1,
  ],
  [
    'other ranges',
    [read[0], tier(5, 8, '8'), tier(9, '', '2')],
    [read[0], tier(5, 6, '8'), tier(7, '', '3')],
    [read[0], tier(5, 8, '8'), tier(9, '', '2')],
    1,
  ],
  [
    'the hours before a new row',
    [tier(1, 3, '5')],
    [...closed, tier(5, '', '7')],
    [tier(1, 3, '5')],
    1,
    closed,
  ],
  ['the row before a new one', [read[0]], [read[0], tier(5, 8, '8'), tier(9, '', '7')], [read[0]], 1],
  [
    'what comes after the last row',
    [...closed, tier(5, '', '7')],
    [tier(1, 6, '5')],
    [...closed, tier(5, '', '7')],
    1,
    closed,
  ],
])('a colleague has changed %s meanwhile', (_, now, typed, tiers, clashes, before = read) => {
  let count = 0
  const [first, theirs, mine] = [before, now, typed].map((tiers) => ({ form: {}, tiers }))
  expect(combined(first, theirs, mine, () => (count += 1)).tiers).toEqual(tiers)
  // Only whether `judge` was called matters, as `combined` may add a call to those of `merged`.
  expect(Math.min(count, 1)).toBe(clashes)
})
