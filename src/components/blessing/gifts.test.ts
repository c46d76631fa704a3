import { beforeEach, expect, test, vi } from 'vitest'
import { urlEncode } from '@/common/navigation'
import { logGift } from './api'
import { gifts } from './gifts'

vi.mock('./api', () => ({ logGift: vi.fn(), takeGift: vi.fn() }))

beforeEach(() => vi.mocked(logGift).mockReset())

test('a tap while the card is still being put into its link waits for that link, and every kind stands in it', async () => {
  let answer = (_log: number) => {}
  vi.mocked(logGift).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const parcel = gifts()
  const prepared = parcel.prepare(5, 0)
  const tapped = parcel.linkOf(5, 0)
  answer(77)
  await prepared
  expect(urlEncode({ ...(await tapped) })).toBe('font_index=0&log_id=77')
  expect(logGift).toHaveBeenCalledOnce()
})

test.each([
  ['shared', 78],
  ['copied', 78],
  ['cancelled', 77],
  ['failed', 77],
] as const)('after a card was %s the next tap sends link %i', async (result, next) => {
  vi.mocked(logGift).mockResolvedValueOnce(77).mockResolvedValueOnce(78)
  const parcel = gifts()
  const share = vi.fn(async () => result)
  await parcel.give(5, 0, share)
  await parcel.give(5, 0, share)
  expect(share.mock.lastCall).toEqual([{ font_index: '0', log_id: next }])
})
