import { afterEach, expect, test, vi } from 'vitest'
import { requestPayment, type PayResult } from './payment'

const wechat = vi.hoisted(() => ({ initialize: async () => {}, sendPaymentRequest: vi.fn() }))
vi.mock('@capgo/capacitor-wechat', () => ({ CapacitorWechat: wechat }))

const alipay = vi.hoisted(() => ({ pay: vi.fn() }))
vi.mock('@capacitor/core', () => ({ registerPlugin: () => alipay }))
vi.mock('./system', () => ({ isPhone: () => true, platformName: () => 'android' }))

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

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

const PAID = { errMsg: 'requestPayment:ok' }
const UNDECIDED = { errMsg: 'requestPayment:fail no answer', isUndecided: true, later: undefined }

/** Seconds that pass in WeChat and in front, by turns, from the tap; `answer` comes after so many. */
test.each([
  ['the app is never left', [60], 0, undefined],
  ['whoever stays in WeChat is waited for', [1, 600], 0, undefined],
  ['back without an answer', [1, 60, 4.9], 0, undefined],
  ['back for five seconds without an answer', [1, 60, 5], 0, UNDECIDED],
  ['back to WeChat within them', [1, 60, 4, 60, 4], 0, undefined],
  ['an answer within them', [1, 60, 8], 65, PAID],
  ['an answer after them', [1, 60, 8], 67, { ...UNDECIDED, later: PAID }],
])('WeChat: %s', async (_, turns, answerAt, end) => {
  vi.useFakeTimers()
  const visibility = vi.spyOn(document, 'visibilityState', 'get')
  wechat.sendPaymentRequest.mockImplementation(
    () => new Promise<void>((resolve) => answerAt && setTimeout(resolve, answerAt * 1000)),
  )
  const ends: PayResult[] = []
  requestPayment('wechat', {}).then(
    (end) => ends.push(end),
    ({ later, ...end }: PayResult) => {
      const late: PayResult = { ...end, later: undefined }
      ends.push(late)
      later?.then((answer) => Object.assign(late, { later: answer }))
    },
  )
  await vi.advanceTimersByTimeAsync(0)
  for (const [index, seconds] of turns.entries()) {
    visibility.mockReturnValue(index % 2 ? 'hidden' : 'visible')
    if (index) document.dispatchEvent(new Event('visibilitychange'))
    await vi.advanceTimersByTimeAsync(seconds * 1000)
  }
  expect(ends).toEqual(end ? [end] : [])
})
