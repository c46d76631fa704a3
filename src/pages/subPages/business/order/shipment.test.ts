import { expect, test } from 'vitest'
import { faultOf, WITH_CODE } from './shipment'

const parcel = { express_company: '城市快递', express_no: 'SF0042X', customerName: '' }

test.each([
  [{ express_company: '', express_no: '' }, '请选择物流公司！'],
  [{ express_no: '' }, '请填写物流编号！'],
  [{ express_company: WITH_CODE, express_no: '' }, '请填写京东青龙编码！'],
  [{ express_company: WITH_CODE, customerName: 'K1' }, ''],
  [{}, ''],
])('a parcel with %j', (given, refusal) => {
  expect(faultOf({ ...parcel, ...given })).toBe(refusal)
})
