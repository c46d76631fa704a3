import { expect, test } from 'vitest'
import { checkedIds, findMissing, type FormField } from './fields'

const period = { startname: '入住', endname: '离店' }
const field = (given: Partial<FormField>): FormField => ({
  field_type: '1',
  name: '姓名',
  required: 1,
  ...given,
})

test.each<[Partial<FormField>, string]>([
  [{ default: '林小满' }, ''],
  [{ default: '' }, '姓名不能为空'],
  [{ default: 0 }, ''],
  [{ default: null, required: '0' }, ''],
  [{ default: [] }, '姓名不能为空'],
  [{ field_type: '8', name: period, default: { startappointdata: '1' } }, '离店不能为空'],
  [{ field_type: '10', name: period, default: '' }, '入住不能为空'],
])('a required answer %j: "%s"', (given, missing) => {
  expect(findMissing([field({ default: 'x' }), field(given)])).toBe(missing)
})

test('nobody has to set a time where no clock opens', () => {
  const fields = [field({ field_type: '9' }), field({ field_type: '10', name: period })]
  expect([findMissing(fields, false), findMissing(fields, true)]).toEqual(['', '姓名不能为空'])
})

test('no choice is no id', () => {
  expect([checkedIds(field({ default: '2,3' })), checkedIds(field({ default: '' }))]).toEqual([
    ['2', '3'],
    [],
  ])
})
