import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { hearTime } from '@/common/clock'
import { OpenPage } from '@/platform/pages'
import ParkingReservation from './reservation.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test.each([
  ['a day that has ended since it was chosen', '2026-05-03', '23:00', '2026-05-04'],
  ['hours of today that are over', '2026-05-04', '08:00', '2026-05-04'],
])('a space is not booked for %s', async (_, day, start, dayAfter) => {
  vi.spyOn(app, '_getP').mockResolvedValue({ code: 1, msg: '', data: { id: 1 } })
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data: { id: 9 } })
  const $page = new OpenPage('pages/subPages/parking/reservation')
  const { vm } = shallowMount(ParkingReservation, { global: { mocks: { $page } } })
  $page.run('load', { id: '1' })
  Object.assign(vm, {
    day,
    step: 2,
    slot: [start, '24:00'],
    areas: [{ area_id: 3, remain: 1 }],
    plate: '浙A12345',
  })
  vm.chooseArea(vm.areas[0])
  vi.setSystemTime('2026-05-04T09:10+08:00')
  vm.goOn()
  await flushPromises()
  expect(post).not.toHaveBeenCalled()
  expect([vm.day, vm.step, vm.slot]).toEqual([dayAfter, 0, null])
})

test('a phone that is a day ahead offers today once the car park has answered', async () => {
  vi.setSystemTime('2026-05-05T09:10+08:00')
  vi.spyOn(app, '_getP').mockImplementation(async () => {
    hearTime('Mon, 04 May 2026 01:10:00 GMT', Date.now(), Date.now())
    return { code: 1, msg: '', data: { id: 1 } }
  })
  const $page = new OpenPage('pages/subPages/parking/reservation')
  const { vm } = shallowMount(ParkingReservation, { global: { mocks: { $page } } })
  $page.run('load', { id: '1' })
  $page.run('show')
  await flushPromises()
  expect([vm.day, vm.moment.today]).toEqual(['2026-05-04', '2026-05-04'])
})

test('a slot that the car park has closed since is not booked', async () => {
  vi.setSystemTime('2026-05-04T09:10+08:00')
  const park = { id: 1, book_time_list: [['10:00', '12:00']] }
  vi.spyOn(app, '_getP').mockImplementation(async () => ({ code: 1, msg: '', data: structuredClone(park) }))
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data: { id: 9 } })
  const $page = new OpenPage('pages/subPages/parking/reservation')
  const { vm } = shallowMount(ParkingReservation, { global: { mocks: { $page } } })
  $page.run('load', { id: '1' })
  await flushPromises()
  Object.assign(vm, {
    step: 2,
    slot: ['10:00', '12:00'],
    areas: [{ area_id: 3, remain: 1 }],
    plate: '浙A12345',
  })
  vm.chooseArea(vm.areas[0])
  park.book_time_list = [['12:00', '14:00']]
  vm.goOn()
  await flushPromises()
  expect(post).not.toHaveBeenCalled()
  expect([vm.step, vm.slot]).toEqual([0, null])
})
