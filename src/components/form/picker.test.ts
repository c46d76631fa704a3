import { expect, test } from 'vitest'
import { picked, type PickerOption } from './picker'

const option = (value: number, text: string, children?: PickerOption[]) => ({ value, text, children })
const choices = [option(0, '店员'), option(1, '店长')]
const areas = [
  option(31, '上海', [option(3101, '静安')]),
  option(33, '浙江', [option(3301, '杭州'), option(3302, '宁波')]),
]
const days = [choices, [option(1, '上午'), option(2, '下午')]]

test.each([
  ['a choice whose value came as text', { choices, modelValue: '0' }, '店员'],
  ['nothing chosen yet', { choices, modelValue: '' }, ''],
  ['a value that is no longer offered', { choices, modelValue: 7 }, ''],
  ['wheels that depend on each other', { columns: areas, modelValue: ['33', '3302'] }, '浙江 宁波'],
  ['wheels side by side', { columns: days, modelValue: [1, 2] }, '店长 下午'],
  ['a date', { kind: 'date' as const, modelValue: '2026-05-01' }, '2026-05-01'],
])('the row shows %s', (_, picker, text) => {
  expect(picked(picker)).toBe(text)
})
