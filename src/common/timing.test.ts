import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { debounceNew, throttle } from './timing'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Calls with 1, 2, 3 … at these moments; gives what ran, and when. */
const record = (wrap: (run: (call: number) => void) => (call: number) => void, moments: number[]) => {
  const start = Date.now()
  const runs: string[] = []
  const call = wrap((number) => runs.push(`${number}@${Date.now() - start}`))
  moments.forEach((moment, index) => setTimeout(() => call(index + 1), moment))
  vi.advanceTimersByTime(10_000)
  return runs.join(' ')
}

test.each([
  [{}, [0, 10, 20, 150, 500], '1@0 3@100 4@200 5@500'],
  [{ leading: false }, [0, 10, 500, 510], '2@100 4@600'],
  [{ trailing: false }, [0, 10, 150], '1@0 3@150'],
])('at most one run in 100 ms with %j', (options, moments, runs) => {
  expect(record((run) => throttle(run, 100, options), moments)).toBe(runs)
})

test.each([
  [false, '3@120 4@600'],
  [true, '1@0 4@500'],
])('one run for a burst, at its start: %s', (immediate, runs) => {
  expect(record((run) => debounceNew(run, 100, immediate), [0, 10, 20, 500])).toBe(runs)
})
