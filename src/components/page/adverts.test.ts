/*
 * Runs OpeningAdvert against the real store, with only the dice replaced where they are needed.
 * The store is shared by both cases, so each sets the state it starts from.
 */
import { expect, test, vi } from 'vitest'
import { OpenPage } from '@/platform/pages'
import { store } from '@/store'
import { OpeningAdvert } from './adverts'
import * as api from './api'

const items = (status: string) => {
  const params = { open: '1', status, rate: 50, isshow: '1' }
  return [{ key: 'otheradvert', id: '1', name: '', params, manydata: [{ id: 0, data: {}, params }] }]
}

test('a page that was left before the dice have fallen opens no advert on the next one', async () => {
  const page = new OpenPage('pages/subPages/cgp/diypage/index')
  // The dice say yes, but the page closes while they are being asked; open has to look at `closed`
  // after that wait, not before.
  vi.spyOn(api, 'fetchAdvertLuck').mockImplementation(async () => (page.closed = true))
  const advert = new OpeningAdvert(false)
  store.commit('showAdvert', false)
  await advert.open(items('3'), page)
  expect(store.state.openAdvert).toBe(false)
})

test('a page begins with its first advert and leaves the home page’s turn as it was', async () => {
  store.commit('setOpenAdvertIndex', 2)
  const advert = new OpeningAdvert(false)
  // Status 2 shows the advert without dice and whether or not it was shown before.
  await advert.open(items('2'), new OpenPage('pages/subPages/cgp/diypage/index'))
  expect([store.state.openAdvert, store.state.openAdvertIndex]).toEqual([true, 0])
  advert.close()
  // close puts back the 2 that open had noted before it set the index to 0.
  expect([store.state.openAdvert, store.state.openAdvertIndex]).toEqual([false, 2])
})
