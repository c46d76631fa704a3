/*
 * Mounts the city order page with its requests under the test's control and walks one order
 * through an action. Reads wait in a list until they are answered, whereas the change is answered
 * at once. That lets a list that was asked for before the change arrive after it.
 */
import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { layers } from '@/platform/dialogs'
import { pushPage, startPages, stopPages, topPage } from '@/platform/pages'
import CityOrders from './cityOrder.vue'

beforeEach(() => void startPages())

afterEach(() => {
  stopPages()
  vi.restoreAllMocks()
  // The open dialogs are shared by the whole module, so one left over would be counted in the next
  // test.
  layers.modals.length = 0
})

const ACCEPT = { type: 'accepted', text: '接单' }
const waiting = { order_id: 7, cdo_button: [ACCEPT] }

test('two taps ask and send once, and a list from before brings no old buttons back', async () => {
  const answers: (() => void)[] = []
  vi.spyOn(app, '_getP').mockImplementation(
    () =>
      new Promise((resolve) => {
        // A fresh copy for every answer, so a change to a row on the page can't leak into a later
        // list.
        answers.push(() => resolve({ code: 1, data: { data: [{ ...waiting }] } } as never))
      }),
  )
  const post = vi
    .spyOn(app, '_postP')
    .mockResolvedValue({ code: 1, data: { order_id: '7', cdo_button: [] } } as never)
  pushPage('pages/subPages/business/cityOrder')
  const $page = topPage()!
  const { vm } = shallowMount(CityOrders, { global: { mocks: { $page } } })
  const answer = async () => {
    answers.splice(0).forEach((send) => send())
    await flushPromises()
  }
  $page.run('load', { bus_id: '2', store_id: '-1' })
  vm.list.refresh()
  await answer()
  const [order] = vm.list.rows
  vm.act(order, ACCEPT)
  vm.act(order, ACCEPT)
  await flushPromises()
  expect(layers.modals.map(({ content }) => content)).toEqual(['接单'])
  // Asked for before the change is confirmed and answered after it, this list still holds the
  // accept button. The row has to keep the empty `cdo_button` from the change's own answer.
  vm.list.refresh()
  layers.modals[0].settle({ confirm: true, cancel: false })
  await flushPromises()
  await answer()
  expect(post).toHaveBeenCalledOnce()
  expect(vm.list.rows).toEqual([{ order_id: '7', cdo_button: [] }])
})
