import { expect, test } from 'vitest'
import type { Refund } from './api'
import { canCancel, canReceive, canSend, statusText } from './states'

const AGREED = { status: 1, is_agree: 10, is_user_send: 0, is_receipt: 0, is_bus_send: 0, store_send_time: 0 }
const SENT = { ...AGREED, is_user_send: 1 }

test.each<[Partial<Refund>, text: string, actions: string]>([
  [{ status: 1, is_agree: 0, type: 10 }, '待处理', 'cancel'],
  [{ ...AGREED, type: 30 }, '已退款', ''],
  [{ ...AGREED, type: 10 }, '已同意退货退款,请及时发货', 'send'],
  [{ ...AGREED, type: '20', is_user_send: '0', store_send_time: '0' }, '已同意换货,请及时发货', 'send'],
  [{ ...SENT, type: 10 }, '已发货,待退货退款', ''],
  [{ ...SENT, type: 20 }, '已发货,待商家发货', ''],
  [{ ...SENT, type: 20, is_bus_send: 1, store_send_time: '1766400000' }, '已发货,待用户收货', 'receive'],
  [{ ...SENT, type: 20, is_receipt: 1 }, '已完成', ''],
  [{ status: 1, is_agree: 20 }, '已拒绝', ''],
  [{ ...AGREED, status: 2, type: 10 }, '已拒绝', ''],
  [{ ...AGREED, status: '3', type: 10 }, '已完成', ''],
  [{ ...AGREED, status: 4, type: 10 }, '已取消', ''],
  [{ ...AGREED, status: 5, type: 10 }, '已关闭', ''],
  [{ status: 1 }, '', ''],
])('%o reads %s and offers "%s"', (given, text, actions) => {
  const refund = { order_refund_id: 1, ...given }
  const offered = [
    canCancel(refund) && 'cancel',
    canSend(refund) && 'send',
    canReceive(refund) && 'receive',
  ].filter(Boolean)
  expect([statusText(refund), offered.join()]).toEqual([text, actions])
})
