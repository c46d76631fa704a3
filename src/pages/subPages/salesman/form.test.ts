import { expect, test } from 'vitest'
import { regionData } from '@/common/regionData'
import { buttonOf, faultOf, filledForm, formOf } from './form'

regionData.allData = [
  { value: '330100000', label: '杭州市' },
  { value: '330106000', label: '西湖区' },
  { value: '810000000', label: '香港特别行政区' },
  { value: '810001000', label: '中西区' },
]

const form = formOf({
  real_name: '林小满',
  real_mobile: '19900000001',
  detail_address: '文三路 90 号',
  prce: '330000000',
  city: '330100000',
  area: '330106000',
})

test.each([
  [{}, ''],
  [{ real_name: '', real_mobile: '' }, '请填写姓名'],
  [{ real_mobile: '', area: '' }, '请填写联系电话'],
  [{ real_mobile: '1990000000' }, '手机号码格式不正确'],
  [{ real_mobile: '12800000001' }, '手机号码格式不正确'],
  [{ real_mobile: '14200000001' }, '手机号码格式不正确'],
  [{ area: '' }, '请填写详细地址'],
  [{ prce: '810000000', city: '', area: '' }, ''],
  [{ detail_address: '' }, '请填写详细地址'],
])('an application with %j says "%s"', (given, fault) => {
  expect(faultOf({ ...form, ...given })).toBe(fault)
})

test('a new record fills what is empty, but gives no city to a province without any', () => {
  const chosen = { ...formOf(), prce: '810000000' }
  expect(filledForm(chosen, form)).toEqual({ ...form, prce: '810000000', city: '', area: '' })
  expect(filledForm(formOf({ prce: '0', city: '0', area: '0' }), form)).toEqual(form)
})

test.each([
  [undefined, '立即提交'],
  ['2', '已同意'],
  [3, '重新提交'],
])('in state %s the button reads "%s"', (status, text) => {
  expect(buttonOf({ status })).toBe(text)
})
