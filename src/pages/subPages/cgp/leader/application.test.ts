import { expect, test } from 'vitest'
import { regionData } from '@/common/regionData'
import { areaOf, buttonOf, faultOf, filledForm } from './application'

const form = { user_name: '顾小满', phone: '13900000008', detail: '文三路 199 号', community: '文三新村' }
const area = { codes: ['330000000', '330100000', '330106000'], names: ['浙江省', '杭州市', '西湖区'] }
const nowhere = { codes: [], names: [] }

const KNOWN = {
  330000000: '浙江省',
  330100000: '杭州市',
  330106000: '西湖区',
  440000000: '广东省',
  441900000: '东莞市',
  810000000: '香港特别行政区',
}
regionData.allData = Object.entries(KNOWN).map(([value, label]) => ({ value, label }))

test.each([
  [{}, area, ''],
  [{ user_name: ' ', detail: ' ', community: ' ' }, area, ''],
  [{ user_name: '', phone: '' }, nowhere, '姓名不能为空'],
  [{ phone: '', detail: '' }, area, '手机号不能为空'],
  [{ phone: '1290000000' }, area, '手机号长度有误'],
  [{ phone: '12900000008' }, area, '手机号不符合要求'],
  [{ detail: '', community: '' }, nowhere, '详细地址不能为空'],
  [{ community: '' }, nowhere, '小区不能为空'],
  [{}, nowhere, '请选择所在地区'],
  [{}, { codes: ['810000000', '', ''], names: ['香港特别行政区', '', ''] }, ''],
])('a form with %j in %j says "%s"', (given, place, fault) => {
  expect(faultOf({ ...form, ...given }, place)).toBe(fault)
})

test.each([
  [undefined, '立即提交'],
  ['', '立即提交'],
  ['1', '审核通过'],
  [2, '立即提交'],
  ['3', '审核中...'],
  [4, '立即提交'],
  ['资料待补充', '资料待补充'],
])('in state %j the button reads "%s"', (status, text) => {
  expect(buttonOf({ status })).toBe(text)
})

test('the record fills what nobody has touched, and its phone number may be a number', () => {
  const before = { ...form, user_name: '', phone: '' }
  const typed = { ...before, user_name: '顾' }
  const record = { user_name: '顾大满', phone: 13900000009, detail: undefined }
  expect(filledForm(typed, before, record)).toEqual({ ...typed, phone: '13900000009' })
})

test.each([
  ['a city without districts', ['440000000', '441900000', ''], ['广东省', '东莞市', '']],
  ['a province without cities', ['810000000', '', ''], ['香港特别行政区', '', '']],
])('%s is whole', (_, codes, names) => {
  const [[province_id, city_id], [province, city]] = [codes, names]
  const record = { province_id, city_id, region_id: 0, address: { province, city, region: '' } }
  expect(areaOf(record, nowhere)).toEqual({ codes, names })
  expect(areaOf({ ...record, address: undefined }, nowhere)).toEqual({ codes, names })
})

test.each([
  [
    'all of it',
    { region_id: 330106000, address: { province: '浙江省', city: '杭州市', region: '西湖区' } },
    area,
  ],
  ['codes alone', { region_id: '330106000' }, area],
  ['no district', { region_id: '', address: { province: '浙江省', city: '杭州市', region: '' } }, nowhere],
])('a record with %s of the region', (_, record, expected) => {
  expect(areaOf({ province_id: 330000000, city_id: 330100000, ...record }, nowhere)).toEqual(expected)
})
