import { expect, test } from 'vitest'
import type { MerchantApplication } from '@/components/merchant/api'
import { faultOf, formToSend, startOf, storedPictures, wayOn } from './form'

const everything: MerchantApplication = { businessForm: { region: '1', address: '1', quaimg: '1' } }
const complete = {
  merchantName: '小禾花店',
  userName: '何小禾',
  merchantMobile: '13900001234',
  detailadress: '文三路',
  region: ['浙江省', '杭州市', '西湖区'],
  code: ['330000000', '330100000', '330106000'],
}

test.each([
  ['商家名称不能为空', { merchantName: '', userName: '' }],
  ['姓名不能为空', { userName: '' }],
  ['手机号不能为空', { merchantMobile: '' }],
  ['手机号长度有误', { merchantMobile: '1390000123' }],
  ['手机号不符合要求', { merchantMobile: '12900001234' }],
  ['省市区不能空', { region: [], code: [] }],
  ['详细地址不能为空', { detailadress: '' }],
  ['', {}],
])('"%s" is told for %j', (fault, given) => {
  expect(faultOf({ ...complete, ...given }, everything)).toBe(fault)
})

test('only what the operator asks for is checked and sent', () => {
  const nothing = { businessForm: { region: '0', address: '0', quaimg: '0' } }
  const form = { ...startOf(nothing), merchantName: '店', userName: '何', merchantMobile: '13900001234' }
  expect(faultOf(form, nothing)).toBe('')
  expect(formToSend(form, nothing)).toMatchObject({ region: '', detailadress: '', id: undefined })
})

test('a region is proposed; an edited application keeps its own, and its mobile number', () => {
  const data = { id: 3, region: '浙江省,杭州市,西湖区', code: '330000000,330100000,330106000' }
  const application = { ...everything, data }
  expect(startOf(application, { mobile: '139' })).toMatchObject({
    merchantMobile: '139',
    region: ['北京市', '北京市', '东城区'],
    code: ['110000000', '110100000', '110101000'],
  })
  const stored = { ...application, data: { ...data, merchantMobile: 13800000001 } }
  const edited = startOf(stored, { isEdited: true, mobile: '139' })
  expect(edited).toMatchObject({ merchantMobile: '13800000001', region: complete.region })
  expect(formToSend(edited, stored)).toMatchObject({ id: 3, region: data.code })
})

test('stored pictures keep their file ids, whatever their address looks like', () => {
  const data = { merchantImage: ['http://a/1.png', '', '/2.png'], image: '7,8,9' }
  expect(storedPictures({ data })).toEqual([
    { file_path: 'http://a/1.png', file_id: '7' },
    { file_path: '/2.png', file_id: '9' },
  ])
})

test.each([
  [{ type: '1' }, 'pages/mainPages/index/index'],
  [{ type: 2 }, 'pages/mainPages/user/index'],
  [{ type: 3, value: 'pages/subPages/business/index' }, 'pages/subPages/business/index'],
  [undefined, ''],
])('after %j the way leads to "%s"', (submit, route) => {
  expect(wayOn({ submit })).toBe(route)
})
