import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fetchLottery, type Lottery } from './api'
import { lotteryDraw } from './lotteryDraw'

vi.mock('./api')

const answer = (given: Partial<Lottery>) => {
  const start = Date.now() / 1000 - 2
  const lottery = { luck_id: 31, luck_state: 3, luck_start_time: start, luck_end_time: start + 60, ...given }
  vi.mocked(fetchLottery).mockResolvedValue(lottery)
}

const asked = () => vi.mocked(fetchLottery).mock.calls.map(([{ refresh = 0 }]) => refresh)

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.mocked(fetchLottery).mockReset()
})

const open = async () => {
  const draw = lotteryDraw('first')
  draw.open({ luck_id: '31' }, () => {})
  await draw.show()
  return draw
}

test('a lottery that has not opened when its time is up is asked for once more, and no further', async () => {
  answer({})
  const draw = await open()
  await draw.onTimeEnd()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(asked()).toEqual([0, 1, 1])
  answer({ luck_state: 2 })
  await draw.onTimeEnd()
  await vi.advanceTimersByTimeAsync(60_000)
  expect([draw.canJoin, asked().length]).toEqual([true, 4])
  await draw.data.refresh()
  expect(asked().at(-1)).toBe(0)
})

test('whoever has left the page asks for nothing more', async () => {
  answer({})
  const draw = await open()
  await draw.onTimeEnd()
  draw.hide()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(asked()).toEqual([0, 1])
})

test('a period that the back end leaves out stays known; without an answer nobody is said to have joined', async () => {
  const period = { luck_period_id: 12, period_state: 2 }
  const draw = lotteryDraw('first')
  draw.open({ luck_id: '31', period_id: '12' }, () => {})
  answer({ periods: [period] })
  await draw.show()
  answer({ periods: [{ luck_period_id: 13, period_state: 3 }] })
  await draw.show()
  expect(draw.canJoin).toBe(true)
  expect(draw.hasJoined).toBeUndefined()
})
