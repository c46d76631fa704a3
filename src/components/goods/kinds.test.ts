import { expect, test } from 'vitest'
import { ALL_KINDS, kindOf, KINDS } from './kinds'

test.each([
  [{ transport_type: 40 }, KINDS.community],
  [{ transport_type: '40' }, KINDS.community],
  [{ transport_type: '110' }, KINDS.route],
])('%j is told apart, as number and as text', (goods, kind) => {
  expect(kindOf(goods)).toBe(kind)
})

test.each([null, undefined, {}, { transport_type: '' }, { transport_type: null }, { transport_type: 999 }])(
  'goods that say no known kind (%j) are ordinary ones',
  (goods) => {
    const { entersCart, isBooked, byLeader, isTopUp } = kindOf(goods)
    expect({ entersCart, isBooked, byLeader, isTopUp }).toEqual({
      entersCart: true,
      isBooked: false,
      byLeader: false,
      isTopUp: false,
    })
  },
)

test('no two kinds share a number', () => {
  expect(new Set(ALL_KINDS.map(({ type }) => type)).size).toBe(ALL_KINDS.length)
})
