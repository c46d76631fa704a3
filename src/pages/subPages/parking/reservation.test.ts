import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import ParkingReservation from './reservation.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a space is not booked for a day that has ended since it was chosen', async () => {
  vi.setSystemTime('2026-05-03T23:50+08:00')
  vi.spyOn(app, '_getP').mockResolvedValue({ code: 1, msg: '', data: { id: 1 } })
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data: { id: 9 } })
  const $page = new OpenPage('pages/subPages/parking/reservation')
  const { vm } = shallowMount(ParkingReservation, { global: { mocks: { $page } } })
  $page.run('load', { id: '1' })
  Object.assign(vm, { step: 2, slot: ['23:00', '24:00'], area: { area_id: 3 }, plate: '浙A12345' })
  vi.setSystemTime('2026-05-04T00:10+08:00')
  vm.goOn()
  await flushPromises()
  expect(post).not.toHaveBeenCalled()
  expect([vm.day, vm.step, vm.slot]).toEqual(['2026-05-04', 0, null])
})
