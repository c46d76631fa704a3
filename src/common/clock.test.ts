import { afterEach, expect, test, vi } from 'vitest'
import { hearTime, sharedNow } from './clock'

afterEach(() => vi.useRealTimers())

const SERVER = Date.parse('2026-05-01T10:00:00Z')
const DATE = new Date(SERVER).toUTCString()

test.each([
  ['right, and the answer is quick', 300, 400, 0],
  ['right, and the answer takes 8 s', -6000, 2000, 0],
  ['60 s ahead', 60_000, 60_100, -59_001],
  ['60 s behind', -60_000, -59_900, 59_900],
])('a phone whose clock is %s', async (_, sent, arrived, correction) => {
  vi.resetModules()
  const { hearTime, sharedNow } = await import('./clock')
  vi.useFakeTimers({ now: SERVER + arrived })
  hearTime(DATE, SERVER + sent, SERVER + arrived)
  expect(sharedNow() - Date.now()).toBe(correction)
})

test('without the header the phone keeps its own time', () => {
  vi.useFakeTimers()
  hearTime(null, 0, 1)
  expect(sharedNow()).toBe(Date.now())
})
