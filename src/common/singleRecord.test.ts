import { expect, test, vi } from 'vitest'
import { SingleRecord } from './singleRecord'

test('an older answer that comes last takes nothing back', async () => {
  vi.useFakeTimers()
  const answers: ((value: string) => void)[] = []
  const record = new SingleRecord(() => new Promise<string>((resolve) => answers.push(resolve)))
  const readings = [record.refresh()]
  vi.advanceTimersByTime(1)
  readings.push(record.refresh())
  answers[1]('new')
  answers[0]('old')
  await Promise.all(readings)
  expect(record).toMatchObject({ value: 'new', askedAt: Date.now() })
})
