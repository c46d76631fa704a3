import { expect, test } from 'vitest'
import { textOf } from '@/common/basis'
import type { CityOrder } from './api'
import { deliveryFacts } from './facts'

const [ACCEPT, REFUSE] = [
  { type: 'accepted', text: '接单' },
  { type: 'refuse', text: '拒绝' },
]
const order: CityOrder = { order_id: 7, app_state_text: '待接单', cdo_button: [ACCEPT, REFUSE] }

test.each<[string, Partial<CityOrder>, boolean]>([
  ['is worded anew', { app_state_text: '待接单，7 分钟后自动取消' }, true],
  ['offers the same in another order', { cdo_button: [REFUSE, { ...ACCEPT, text: '接单（7）' }] }, true],
  ['has been accepted by a colleague', { cdo_button: [{ type: 'geted', text: '开始配送' }] }, false],
  ['offers nothing any more', { cdo_button: undefined }, false],
])('a delivery that %s', (_, given, isSame) => {
  expect(textOf(deliveryFacts({ ...order, ...given })) === textOf(deliveryFacts(order))).toBe(isSame)
})
