/*
 * Checks the rules of the application form by calling the functions of ./form on plain records,
 * without a page or a request. Two values are shared: `everything`, in which the operator asks for
 * region, address and pictures, and `complete`, a form without faults. The fault cases overwrite
 * fields of the second, and the region cases add stored or proposed areas to the first.
 */
import { expect, test } from 'vitest'
import { regionData } from '@/common/regionData'
import type { MerchantApplication } from '@/components/merchant/api'
import { faultOf, formToSend, recruiterOf, startOf, storedPictures, wayOn } from './form'

// Fills the shared region table before the tests run, since the names of areas above a given one
// are looked up in it, as is whether a province has cities. Here 810000000 has nothing below it,
// while 330000000 has 330100000.
regionData.allData = Object.entries({
  330000000: '浙江省',
  330100000: '杭州市',
  440000000: '广东省',
  810000000: '香港特别行政区',
}).map(([value, label]) => ({ value, label }))

const everything: MerchantApplication = { businessForm: { region: '1', address: '1', quaimg: '1' } }
const complete = {
  merchantName: '小禾花店',
  userName: '何小禾',
  merchantMobile: '13900001234',
  detailadress: '文三路',
  region: ['浙江省', '杭州市', '西湖区'],
  code: ['330000000', '330100000', '330106000'],
}

// The first row breaks two rules at once, so it also shows that the merchant's name is checked
// before the person's.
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

const [province, city, district] = [
  { id: 440000000, value: '广东省' },
  { id: '441900000', value: '东莞市' },
  { id: '330106000', value: '西湖区' },
]
const own = { region: '浙江省,杭州市,西湖区', code: '330000000,330100000,330106000' }

// Codes missing above a known area come from its leading digits: the district 330106000 alone
// gives 330000000 and 330100000. Nothing is filled in below, so the city 441900000 leaves the
// third place empty. Stored names without codes empty both lists, although a city is proposed; a
// stored region of mere commas or zeros counts as none.
test.each<[string, Partial<MerchantApplication>, string[], string[]]>([
  ['nothing', {}, ['北京市', '北京市', '东城区'], ['110000000', '110100000', '110101000']],
  ['a city without districts', { province, city }, ['广东省', '东莞市', ''], ['440000000', '441900000', '']],
  [
    'a city alone',
    { city, region: { id: '', value: '' } },
    ['广东省', '东莞市', ''],
    ['440000000', '441900000', ''],
  ],
  ['a district alone', { region: district }, complete.region, complete.code],
  [
    'a district that is 0',
    { province, city, region: { id: '0', value: '' } },
    ['广东省', '东莞市', ''],
    ['440000000', '441900000', ''],
  ],
  ['a stored region', { province, city, data: own }, complete.region, complete.code],
  ['a stored region without codes', { city, data: { region: own.region } }, [], []],
  ['an empty stored region', { region: district, data: { region: ',,' } }, complete.region, complete.code],
  ['a stored region of 0', { region: district, data: { code: '0,0,0' } }, complete.region, complete.code],
])('the region that stands in the form with %s', (_, given, region, code) => {
  expect(startOf({ ...everything, ...given })).toMatchObject({ region, code })
})

test('a province alone is no region, unless it has no cities', () => {
  const fault = (code: string) => faultOf({ ...complete, code: [code, '', ''] }, everything)
  expect([fault('330000000'), fault('810000000')]).toEqual(['省市区不能空', ''])
})

test('a stored mobile number goes before that of the login', () => {
  expect(startOf(everything, '139').merchantMobile).toBe('139')
  const stored = { ...everything, data: { id: 3, merchantMobile: 13800000001 } }
  expect(startOf(stored, '139').merchantMobile).toBe('13800000001')
  // The stored id goes along, and the region is sent as codes joined by commas, not as names.
  expect(formToSend(complete, stored)).toMatchObject({ id: 3, region: own.code })
})

test.each([
  ['0', '31', '31'],
  ['0', undefined, '8'],
  ['1', '31', '8'],
])('in state %s the link of salesman %s names salesman %s', (status, asked, named) => {
  expect(recruiterOf({ status, data: { salesman_id: 8 } }, asked)).toBe(named)
})

test('stored pictures keep their file ids, whatever their address looks like', () => {
  // Ids are matched by place before the empty address drops out, so the last picture keeps 9 and
  // doesn't slip to 8.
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
