import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Countdown, splitSeconds } from './countdown'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const run = (seconds: number) => {
  const onEnd = vi.fn()
  const shown: number[] = []
  const clock = new Countdown((left) => shown.push(left), onEnd)
  clock.start(seconds)
  return { clock, onEnd, shown }
}

test.each([
  [0, [0]],
  [NaN, [0]],
  [0.4, [1, 0]],
  [2, [2, 1, 0]],
])('from %d seconds the end is told once', (seconds, expected) => {
  const { onEnd, shown } = run(seconds)
  vi.advanceTimersByTime(10_000)
  expect(shown).toEqual(expected)
  expect(onEnd).toHaveBeenCalledOnce()
})

test('after the phone has slept the time that is left is right', () => {
  const { clock, onEnd, shown } = run(300)
  const wakeAfter = (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  wakeAfter(120)
  expect(shown.at(-1)).toBe(180)
  clock.start(60)
  wakeAfter(3600)
  expect(shown.at(-1)).toBe(0)
  expect(onEnd).toHaveBeenCalledOnce()
})

test('days, hours, minutes and seconds', () => {
  expect(splitSeconds(90061)).toMatchObject({ days: 1, hours: 1, allHours: 25, minutes: 1, seconds: 1 })
  expect(splitSeconds(3599)).toMatchObject({ days: 0, hours: 0, minutes: 59, seconds: 59 })
})
