/*
 * Calls the subscription request with and without template ids and with messages on and off. It
 * compares the rejection, how often the loading indicator was asked for and which toast is left
 * standing.
 */
import { afterEach, expect, test, vi } from 'vitest'
import * as dialogs from '@/platform/dialogs'
import { wxRequestSubscribeMessageX } from './wxPromise'

afterEach(() => {
  // The layers outlive a test: a toast left here would be read by the next row.
  dialogs.hideToast()
  vi.restoreAllMocks()
})

const refusal = { errMsg: 'requestSubscribeMessage:fail not supported' }

test.each([
  [{ tmplIds: [] }, undefined, 0, '没有订阅模板'],
  [{ tmplIds: [], showMessage: false }, undefined, 0, undefined],
  [{ tmplIds: ['a'] }, refusal, 1, refusal.errMsg],
  [{ tmplIds: ['a'], showMessage: false }, refusal, 1, undefined],
])('a phone has no message templates: %j', async (options, failure, indicators, told) => {
  const indicator = vi.spyOn(dialogs, 'showLoadingIndicator')
  await expect(wxRequestSubscribeMessageX(options)).rejects.toEqual(failure)
  expect(indicator).toHaveBeenCalledTimes(indicators)
  expect([dialogs.layers.loading, dialogs.layers.toast?.title]).toEqual([null, told])
})
