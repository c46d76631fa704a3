import { expect, test } from 'vitest'
import { choice } from './choice'

const [first, second, third] = [{ id: 1 }, { id: '2' }, { id: 3 }]
const store = () => choice<{ id: number | string }>(({ id }) => id)

test.each([
  ['in another order', [third, second, first], second, false],
  ['with ids written as numbers', [{ id: 2 }], { id: 2 }, false],
  ['without it', [first, third], undefined, true],
  ['not at all yet', null, undefined, false],
])('what somebody has picked is known by its id when the rows come %s', (_, rows, chosen, isGone) => {
  const picked = store()
  picked.propose([first, second, third])
  picked.pick(second)
  picked.propose(rows)
  expect([picked.among(rows), picked.isGone(rows)]).toEqual([chosen, isGone])
  expect(picked.among([first, second])).toBe(second)
})

test('a proposal stays while it is offered, and then gives way to another', () => {
  const proposed = store()
  proposed.propose([first, second])
  proposed.propose([second, first])
  expect(proposed.among([second, first])).toBe(first)
  proposed.propose([second, third], third)
  expect(proposed.among([second, third])).toBe(third)
  expect(proposed.isGone([first])).toBe(false)
  proposed.propose([first], null)
  expect(proposed.among([first])).toBe(undefined)
})
