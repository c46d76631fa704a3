import { expect, test } from 'vitest'
import { wayOn } from './apply'

test.each([
  [{ apply_status: 3 }, 'dealer/index/subgoods'],
  [{ apply_status: '4' }, 'memberpay?dealer=1&card_type=2'],
  [{ apply_status: 20, user_diy: '1' }, 'mainPages/user/index'],
  [{ apply_status: 20, user_diy: 1 }, 'dealer/index/index'],
])('%j leads on to %s', (state, route) => {
  expect(wayOn(state, false).endsWith(route)).toBe(true)
})

test('a member renews his card, and whoever waits or was refused stays', () => {
  expect(wayOn({ apply_status: 4 }, true)).toContain('card_type=1')
  expect([10, 30, 0, undefined].map((apply_status) => wayOn({ apply_status }, false))).toEqual([
    '',
    '',
    '',
    '',
  ])
})
