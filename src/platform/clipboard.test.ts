import { afterEach, expect, test, vi } from 'vitest'
import { copyText } from './clipboard'
import { shareCard } from './share'

afterEach(() => vi.unstubAllGlobals())

test('a browser copies and shares while the tap still counts', () => {
  const [writeText, share] = [vi.fn(async () => {}), vi.fn(async () => {})]
  vi.stubGlobal('navigator', { clipboard: { writeText }, share })
  copyText('A1')
  expect(writeText).toHaveBeenCalledWith('A1')
  shareCard({ path: '/pages/a' })
  expect(share).toHaveBeenCalled()
})
