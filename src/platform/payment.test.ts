import { expect, test, vi } from 'vitest'
import { requestPayment } from './payment'

const alipay = vi.hoisted(() => ({ pay: vi.fn() }))
vi.mock('@capacitor/core', () => ({ registerPlugin: () => alipay }))
vi.mock('./system', () => ({ isPhone: () => true }))

test.each([
  ['9000', '', { errMsg: 'requestPayment:ok' }],
  [9000, '', { errMsg: 'requestPayment:ok' }],
  ['6001', '操作已经取消。', { errMsg: 'requestPayment:fail cancel' }],
  ['4000', '系统繁忙', { errMsg: 'requestPayment:fail 4000 系统繁忙' }],
  ['8000', '正在处理中', { errMsg: 'requestPayment:fail 8000 正在处理中', isUndecided: true }],
])('Alipay says %s %s: %j', async (resultStatus, memo, result) => {
  alipay.pay.mockResolvedValue({ resultStatus, memo })
  const end = await requestPayment('alipay', 'signed').catch((failure: unknown) => failure)
  expect(end).toEqual(result)
})
