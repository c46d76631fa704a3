import { expect, test } from 'vitest'
import { faultOf } from './form'

const form = {
  name: '林小满',
  phone: '13800000000',
  detail: '文三路 1 号',
  region: '33,3301,330106',
  default: 0,
  lat: 30,
  lng: 120,
}
const created = { isEdited: false, needsPosition: true }
const edited = { isEdited: true, needsPosition: true }

test.each([
  [{}, created, ''],
  [{ name: '', phone: '' }, created, '收件人不能为空'],
  [{ phone: '' }, created, '手机号不能为空'],
  [{ phone: '138' }, created, '手机号长度有误'],
  [{ phone: '12800000000' }, created, '手机号不符合要求'],
  [{ phone: '16600000000' }, created, ''],
  [{ phone: '16600000000' }, edited, '手机号不符合要求'],
  [{ lat: '' }, created, '经纬度不能为空,请重新选择地址'],
  [{ lat: '' }, { ...created, needsPosition: false }, ''],
  [{ region: '' }, created, '省市区不能空'],
  [{ region: '33,,' }, created, '省市区不能空'],
  [{ region: '33,3301,' }, created, ''],
  [{ detail: '' }, created, '详细地址不能为空'],
])('an address with %j', (fields, checks, refusal) => {
  expect(faultOf({ ...form, ...fields }, checks)).toBe(refusal)
})
