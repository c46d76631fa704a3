import { expect, test } from 'vitest'
import { unsoldShare } from './tiers'

const tier = { lower_limit: 51, upper_limit: '100', step_price: 1, member_step_price: 1, number: 15, type: 1 }

test.each([
  [{}, 0.3],
  [{ type: '2', number: 0 }, 1],
  [{ type: 3 }, 1],
  [{ upper_limit: 50 }, 0],
])('of a tier with %j the share %s is left', (given, share) => {
  expect(unsoldShare({ ...tier, ...given })).toBe(share)
})
