import { expect, test } from 'vitest'
import type { Order } from './api'
import { isOfType, markOf } from './types'

test.each([
  ['2', '拼团'],
  [4, '卡密'],
  [1, ''],
  // Newer than this app.
  [12, ''],
  [undefined, ''],
])('merchants see an order of type %s marked "%s"', (type, mark) => {
  const order = { order_type: type as Order['order_type'] }
  expect([markOf(order), isOfType(order, 'cardKeys')]).toEqual([mark, type === 4])
})
