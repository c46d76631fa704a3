import { afterEach, expect, test, vi } from 'vitest'
import type { ParkingOrder } from './api'
import { PaymentNotice } from './notice'

const order = (isOffered: boolean): ParkingOrder => ({
  order_id: 7,
  app_show_button: [{ event: 'pay', text: '去支付', value: isOffered ? 1 : 0 }],
})

afterEach(() => vi.useRealTimers())

test('each page that shows a paid order asks once more, and nobody can pay it before', () => {
  vi.useFakeTimers()
  const notice = new PaymentNotice()
  notice.note('7')
  expect(notice.take(order(true))).toBe(2000)
  vi.advanceTimersByTime(500)
  // The order's own page has opened over the list.
  expect(notice.take(order(true))).toBe(1500)
  expect(notice.awaits(order(true))).toBe(true)
  vi.advanceTimersByTime(1500)
  expect(notice.take(order(true))).toBe(0)
  expect(notice.awaits(order(true))).toBe(false)
})
