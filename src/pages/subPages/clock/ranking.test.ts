/*
 * Checks that the podium takes at most three rows and that the user turns up exactly once among
 * the others.
 */
import { expect, test } from 'vitest'
import { splitRanking } from './ranking'

const list = [1, 2, 3, 4, 5].map((user_id) => ({ user_id, nickName: `u${user_id}` }))

// The expected texts are the ranks below the podium. The id '5' must match the number 5, and a
// place of 0 or "-" is shown as it came.
test.each([
  ['below the podium, in place', list, { user_id: '5', Ranking: 5 }, ['4', '5 own']],
  ['on the podium, and once more at the end', list, { user_id: 1, Ranking: 1 }, ['4', '5', '1 own']],
  ['nowhere yet, with the words of the back end', list, { user_id: 9, Ranking: '-' }, ['4', '5', '- own']],
  ['alone, where nobody else is', [], { user_id: 9, Ranking: 0 }, ['0 own']],
])('the user stands %s', (_where, list, user, places) => {
  const { podium, others } = splitRanking({ list, user })
  expect(podium).toHaveLength(Math.min(3, list.length))
  expect(others.map(({ rank, isMine }) => `${rank}${isMine ? ' own' : ''}`)).toEqual(places)
})
