/*
 * Covers which level conditions count as unmet and which query teamRoute builds.
 */
import { expect, test } from 'vitest'
import { teamRoute, unmetConditions } from './dealer'

test('only what is still to do stands between a distributor and the next level', () => {
  const todo = { finish: '0', text: '累计推广金额', value: '2000 元' }
  // Finished, absent and null entries all drop out; finish '0' counts as off.
  expect(unmetConditions([{ introduction: { finish: true } }, {}, null, { introduction: todo }])).toEqual([
    todo,
  ])
  expect(unmetConditions()).toEqual([])
})

// Only protection together with style 2 gives lv=1.
test.each([
  [{ is_move_protect: 1, team_diy: '2' }, 'lv=1&listStyle=2'],
  [{ is_move_protect: '0', team_diy: 2 }, 'lv=0&listStyle=2'],
  [{ is_move_protect: 1, team_diy: '1' }, 'lv=0&listStyle=1'],
])('the team of %j opens at its level', (dealer, query) => {
  expect(teamRoute(dealer)).toContain(query)
})
