/*
 * Follows a card to a friend and back with both back end calls mocked, so that the tests decide
 * when a link arrives and how a take fails. Each test makes its own gifts(), which keeps links and
 * refusals between calls.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { urlEncode } from '@/common/navigation'
import { logGift, takeGift } from './api'
import { gifts } from './gifts'

vi.mock('./api', () => ({ logGift: vi.fn(), takeGift: vi.fn() }))

// mockReset returns the mock, and vitest would call a returned function as cleanup; void prevents
// that.
beforeEach(() => void vi.mocked(logGift).mockReset())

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
  // With 9 to spare and at most one link on its way, no question about sending again comes up.
  await parcel.give(5, 0, 9, share)
  await parcel.give(5, 0, 9, share)
  expect(share.mock.lastCall).toEqual([{ font_index: '0', log_id: next }])
})

test('a card that is only looked at is refused in silence, one that is being given away is not', async () => {
  // This answer never comes, so the tap below is still busy when isSilent is asked a second time.
  // It looks at that moment's state, not at the one when prepare ran.
  const asked = vi.mocked(logGift).mockReturnValue(new Promise(() => {}))
  const parcel = gifts()
  parcel.prepare(5, 0)
  const isSilent = asked.mock.calls[0][2]
  expect(isSilent()).toBe(true)
  parcel.linkOf(5, 0)
  expect(isSilent()).toBe(false)
})

test('why a card can no longer be taken is told once; whoever had to log in first has read nothing', async () => {
  const parcel = gifts()
  const tries: [code: number, isSilent: boolean][] = []
  // The first 0 is told and sets isRefused, which makes the second 0 silent; -1 leaves it unset.
  for (const code of [-1, 0, 0]) {
    vi.mocked(takeGift).mockImplementationOnce((_blessing, _gift, isSilent) => {
      tries.push([code, isSilent()])
      return Promise.reject({ code, msg: '已被领走' })
    })
    await parcel.take(5, { log_id: 7, font_index: 1 }, async () => {})
  }
  expect(tries).toEqual([
    [-1, false],
    [0, false],
    [0, true],
  ])
})
