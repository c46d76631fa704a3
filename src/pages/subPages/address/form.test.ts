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

test.each([
  [{}, true, ''],
  [{ name: '', phone: '' }, true, '收件人不能为空'],
  [{ phone: '' }, true, '手机号不能为空'],
  [{ phone: '138' }, true, '手机号长度有误'],
  [{ phone: '12800000000' }, true, '手机号不符合要求'],
  [{ phone: '16600000000' }, true, ''],
  [{ lat: '' }, true, '经纬度不能为空,请重新选择地址'],
  [{ lat: '' }, false, ''],
  [{ region: '' }, true, '省市区不能空'],
  [{ region: '33,,' }, true, '省市区不能空'],
  [{ region: '33,3301,' }, true, ''],
  [{ detail: '' }, true, '详细地址不能为空'],
])('an address with %j', (fields, needsPosition, refusal) => {
  expect(faultOf({ ...form, ...fields }, needsPosition)).toBe(refusal)
})
