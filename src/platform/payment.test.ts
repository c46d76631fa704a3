import { expect, test, vi } from 'vitest'
import { requestPayment } from './payment'

const alipay = vi.hoisted(() => ({ pay: vi.fn() }))
vi.mock('@capacitor/core', () => ({ registerPlugin: () => alipay }))
vi.mock('./system', () => ({ isPhone: () => true }))

test.each([
  ['9000', '', 'requestPayment:ok'],
  ['6001', '操作已经取消。', 'requestPayment:fail cancel'],
  ['4000', '系统繁忙', 'requestPayment:fail 4000 系统繁忙'],
])('Alipay says %s %s: %s', async (resultStatus, memo, errMsg) => {
  alipay.pay.mockResolvedValue({ resultStatus, memo })
  const end = await requestPayment('alipay', 'signed').catch((failure: unknown) => failure)
  expect(end).toEqual({ errMsg })
})
