import { expect, test } from 'vitest'
import { isAllTicked, toggleOrder } from './ticks'

const code = (vercode_id: number, check_status: number | string = 0) => ({ vercode_id, check_status })
const order = { order_no: 'A', goods_id: 1, code: [code(1), code(2), code(3, '1')] }

test('all codes of one order are ticked and unticked without those of another, used ones never', () => {
  const all = toggleOrder(['2', '9'], order)
  expect([all, isAllTicked(order, all)]).toEqual([['2', '9', '1'], true])
  expect(toggleOrder(all, order)).toEqual(['9'])
})
