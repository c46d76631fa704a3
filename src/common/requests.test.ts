import { expect, test, vi } from 'vitest'
import { get } from './requests'

test('a request without an answer ends after its time, even where it can not be broken off', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const onComplete = vi.fn()
  get('goods/detail', {}, false, false, onComplete)
  await vi.advanceTimersByTimeAsync(59_000)
  expect(onComplete).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(onComplete).toHaveBeenCalledWith({ errMsg: expect.stringContaining('request:fail') })
})
