/*
 * Checks the tasks that earn a repair card, by clocking in or with points: their titles, texts and
 * progress bars.
 */
import { expect, test } from 'vitest'
import { clockTasks, pointsTask } from './repair'

/**
 * Numbers come partly as strings, and the nights have already passed their goal, 8 of 7.
 */
const info = {
  cumulative: '10',
  cumulative_clock_num: 10,
  cumulative_clock_progress: '3',
  continuity_m: 7,
  continuity_m_clock_num: 7,
  continuity_m_clock_progress: 0,
  continuity_n: 7,
  continuity_n_clock_num: 7,
  continuity_n_clock_progress: 8,
}

test('tasks tell how far somebody is, and only of the clock-ins that are offered', () => {
  const [total, morning, night] = clockTasks(info, { clock: { is_morning_open: '1', is_night_open: 1 } })
  expect(total).toMatchObject({
    title: '累计打卡10次',
    text: '已打卡3次，再打卡7次得1张补签卡',
    percent: 30,
    barText: '3/10',
  })
  // With no progress yet the bar carries no text instead of "0/7".
  expect(morning).toMatchObject({ title: '连续早打卡7次', percent: 0, barText: '' })
  // The remainder stops at 0 and does not become -1.
  expect(night.text).toBe('已打卡8次，再打卡0次得1张补签卡')
  // The total does not depend on a switch, but with no figures at all there is no task.
  expect(clockTasks(info, { clock: { is_morning_open: 0 } }).map(({ id }) => id)).toEqual(['cumulative'])
  expect(clockTasks({}, {})).toEqual([])
})

// The percentage is not capped: 1250 / 500 gives 250. A price of 0 gives null, so nothing is
// divided by it.
test('points buy a card only where it has a price', () => {
  expect(pointsTask({ integral: '500', user_integral: 1250 })).toMatchObject({
    text: '每500积分，可兑换1张补签卡',
    percent: 250,
    barText: '1250/500',
  })
  expect(pointsTask({ integral: 0, user_integral: 10 })).toBeNull()
})
