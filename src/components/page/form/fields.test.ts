/*
 * Checks which required answers count as missing, and which answers survive when the form's
 * definition changes under them. `field` builds a required text question that each case alters.
 */
import { expect, test } from 'vitest'
import { checkedIds, findMissing, withAnswers, type FormField } from './fields'

const period = { startname: '入住', endname: '离店' }
const field = (given: Partial<FormField>): FormField => ({
  field_type: '1',
  name: '姓名',
  required: 1,
  ...given,
})

// 0 is an answer, while null, an empty string and an empty list are not. A span needs both ends,
// and the message names the first one that is missing.
test.each<[Partial<FormField>, string]>([
  [{ default: '林小满' }, ''],
  [{ default: '' }, '姓名不能为空'],
  [{ default: 0 }, ''],
  [{ default: null, required: '0' }, ''],
  [{ default: [] }, '姓名不能为空'],
  [{ field_type: '8', name: period, default: { startappointdata: '1' } }, '离店不能为空'],
  [{ field_type: '10', name: period, default: '' }, '入住不能为空'],
])('a required answer %j: "%s"', (given, missing) => {
  // The field in front is answered, so the search has to go on past it.
  expect(findMissing([field({ default: 'x' }), field(given)])).toBe(missing)
})

test('nobody has to set a time where no clock opens', () => {
  const fields = [field({ field_type: '9' }), field({ field_type: '10', name: period })]
  // Without a clock both time fields are passed over; with one, the first of them stops the
  // search.
  expect([findMissing(fields, false), findMissing(fields, true)]).toEqual(['', '姓名不能为空'])
})

// Splitting an empty string gives one empty part, which must not count as an id.
test('no choice is no id', () => {
  expect([checkedIds(field({ default: '2,3' })), checkedIds(field({ default: '' }))]).toEqual([
    ['2', '3'],
    [],
  ])
})

// Each row holds the question as it was, the answer given, the question as it is now and the value
// expected. An untouched answer gives way to the new default, but one that was emptied on purpose
// stays empty.
test.each<[string, Partial<FormField>, unknown, Partial<FormField>, unknown]>([
  ['typed', {}, '林小满', {}, '林小满'],
  ['that is required now', {}, '林小满', { required: 0 }, '林小满'],
  ['that asks for something else', { name: '微信号' }, 'xiaoman', { name: '手机号' }, undefined],
  ['left as it came', { default: '杭州' }, '杭州', { default: '上海' }, '上海'],
  ['emptied', { default: '杭州' }, '', { default: '杭州' }, ''],
])('a form has changed: the answer to a question %s', (_, before, answer, now, shown) => {
  const [first, asked] = [field({ name: '称呼', default: '' }), field(before)]
  const answered = [{ ...first, default: '阿满' }, { ...asked, default: answer } as FormField]
  // The new form has the two questions in reverse order, so answers must be found by question and
  // not by place.
  const fields = withAnswers([field(now), first], [first, asked], answered)
  expect(fields.map(({ default: value }) => value)).toEqual([shown, '阿满'])
})

test('a choice stays with its words, not with its id, and each of two equal questions keeps its answer', () => {
  const ways = (...texts: string[]) => texts.map((balanceone, place) => ({ id: place + 1, balanceone }))
  const choice = (texts: string[], value = '') =>
    field({ field_type: '5', meal: ways(...texts), default: value })
  // Id 3 meant 门店 when it was chosen and means 小区 now, so it is dropped; id 1 has kept its words.
  const [asked, now] = [choice(['朋友圈', '微信群', '门店']), choice(['朋友圈', '门店', '小区'])]
  const answered = [asked, choice(['朋友圈', '微信群', '门店'], '1,3')]
  // The first of the equal questions was left untouched and uses up the first match, so the second
  // one gets the answer `1,3`, of which 1 remains.
  const values = withAnswers([now, now], [asked, asked], answered).map(checkedIds)
  expect(values).toEqual([[], ['1']])
})
