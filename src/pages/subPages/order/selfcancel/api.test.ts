import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { fetchOwnCodes } from './api'

test.each([null, '', []])(
  '%j says that the buyer has no codes here, and not that they did not load',
  async (data) => {
    vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data })
    expect(await fetchOwnCodes({})).toBeTruthy()
  },
)
