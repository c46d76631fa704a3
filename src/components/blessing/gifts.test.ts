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
