import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import { keepPlacesBelow } from './chosenPlaces'

const home = { address_id: 7, detail: '文三路 8 号' }
const chosen = () => [store.state.addressData, store.state.storeData]

beforeEach(() => {
  storage.set('user_id', 1)
  store.commit('addressData', null)
  store.commit('storeData', null)
})

/** Two checkouts, one above the other; the upper one closes after `meanwhile`. */
const closeUpper = (meanwhile: () => void) => {
  const lower = keepPlacesBelow()
  store.commit('addressData', home)
  store.commit('storeData', { 2: { id: 5 } })
  const upper = keepPlacesBelow()
  meanwhile()
  upper()
  return lower
}

test('a checkout finds its address and store again when one above it closes, and takes them along itself', () => {
  const lower = closeUpper(() => {
    store.commit('addressData', { address_id: 8 })
    store.commit('storeData', { 3: { id: 6 } })
  })
  expect(chosen()).toEqual([home, { 2: { id: 5 } }])
  lower()
  expect(chosen()).toEqual([null, null])
})

test('what was changed in the address above shows below', () => {
  closeUpper(() => store.commit('addressData', { ...home, detail: '文三路 9 号' }))
  expect(chosen()[0]).toEqual({ ...home, detail: '文三路 9 号' })
})

test('somebody else who has logged in finds nothing of it', () => {
  closeUpper(() => {
    storage.set('user_id', 2)
    store.commit('addressData', null)
    store.commit('storeData', null)
  })
  expect(chosen()).toEqual([null, null])
})
