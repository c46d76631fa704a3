import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Turns } from './turns'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const later = <Value>(value: Value, wait: number) =>
  new Promise<Value>((resolve) => setTimeout(() => resolve(value), wait))

test('the last of several quick questions leaves once the first has had its second', async () => {
  const turns = new Turns()
  const log: string[] = []
  const ask = (word: string) =>
    turns
      .ask(() => {
        log.push(`${word} leaves`)
        return later(word, 300)
      }, true)
      .then(
        () => log.push(`${word} shows`),
        () => log.push(`${word} stays`),
      )
  ask('tea')
  await vi.advanceTimersByTimeAsync(100)
  ask('milk')
  ask('rice')
  await vi.advanceTimersByTimeAsync(1199)
  expect(log).toEqual(['tea leaves'])
  await vi.advanceTimersByTimeAsync(1)
  expect(log.sort()).toEqual(['milk stays', 'rice leaves', 'tea leaves', 'tea shows'])
  await vi.advanceTimersByTimeAsync(1300)
  expect(log.at(-1)).toBe('rice shows')
})

test('after a failure the next question leaves at once', async () => {
  const turns = new Turns()
  await expect(turns.ask(() => Promise.reject(new Error('lost')))).rejects.toThrow('lost')
  await expect(turns.ask(() => Promise.resolve(7))).resolves.toBe(7)
})
