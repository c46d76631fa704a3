import { expect, test, vi } from 'vitest'
import { watchCodes } from './tries'

test('codes go out, however the back end has written them', async () => {
  const send = vi.fn().mockResolvedValue('done')
  expect(await watchCodes([880012345678, 'A7'], send, () => true)).toBe('done')
})
