import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import { deliveryChoice } from './deliveryChoice'

const home = { address_id: 7, detail: '文三路 8 号' }
const chosen = () => [store.state.addressData, store.state.storeData]

beforeEach(() => {
  storage.set('user_id', 1)
  store.commit('addressData', null)
  store.commit('storeData', null)
})

/** Two checkouts, one above the other; the upper one closes after `meanwhile`. */
const closeUpper = (meanwhile: () => void) => {
  const lower = deliveryChoice()
  store.commit('addressData', home)
  store.commit('storeData', { 2: { id: 5 } })
  const upper = deliveryChoice()
  meanwhile()
  upper.close()
  return lower
}

test('a checkout finds its address and store again when one above it closes, and takes them along itself', () => {
  const lower = closeUpper(() => {
    store.commit('addressData', { address_id: 8 })
    store.commit('storeData', { 3: { id: 6 } })
  })
  expect(chosen()).toEqual([home, { 2: { id: 5 } }])
  lower.close()
  expect(chosen()).toEqual([null, null])
})

test('the store of a shop is the one that was chosen, else the one that is proposed', () => {
  const choice = deliveryChoice()
  const shops = [2, 3].map((id) => ({ id, goods_list: [], store: { id: 50 + id, bus_id: id, name: '' } }))
  store.commit('storeData', { 2: { id: 5 } })
  const cart = { isCart: '1', transport_type: '10', is_zt: '1' }
  expect(choice.take(cart, { goods_list: shops }).goods_list).toMatchObject([
    { store: { id: 5 } },
    { store: { id: 53 } },
  ])
  expect(chosen()[1]).toEqual({ 2: { id: 5 } })
})

test('a store that was chosen for goods below is not taken for those that are used where they are sold', () => {
  store.commit('storeData', { 2: { id: 5 } })
  const proposed = { bus_id: 2, store: { id: 52, bus_id: 2, name: '' } }
  const storeOf = (transport_type: string) => {
    const choice = deliveryChoice()
    choice.take({ transport_type, is_zt: '1' }, proposed)
    return choice.store?.id
  }
  expect(['20', '10'].map(storeOf)).toEqual([5, 52])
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
