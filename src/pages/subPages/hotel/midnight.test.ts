import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { layers } from '@/platform/dialogs'
import { OpenPage } from '@/platform/pages'
import HotelDetail from './detail.vue'
import HotelResults from './searchList.vue'

/** Nights that were asked for, by route. */
let asked: [string, number][]

beforeEach(() => {
  asked = []
  layers.toast = null
  vi.setSystemTime('2026-05-04T00:10+08:00')
  vi.spyOn(app, '_postP').mockImplementation(async (route, { start_time } = {}) => {
    if (start_time) asked.push([route, start_time as number])
    return {
      code: 1,
      data: route === 'Business/storeDetail' ? { id: 1 } : { data: [], last_page: 1 },
    } as never
  })
})

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const stay = { startDate: '2026-05-03', endDate: '2026-05-05' }
const pages = [
  ['results', HotelResults, 'goods/newHotelStore'],
  ['rooms', HotelDetail, 'goods/hotelGoodsList'],
] as const

test.each(pages)('after midnight %s are those of the nights that are left', async (_, Page, route) => {
  const $page = new OpenPage('pages/subPages/hotel/detail')
  vi.spyOn($page, 'below').mockReturnValue({ instance: { calendarData: stay } } as never)
  const { vm } = shallowMount(Page as typeof HotelDetail, { global: { mocks: { $page } } })
  $page.run('load', { id: '1', date: Object.values(stay).join(',') })
  $page.run('show')
  await flushPromises()
  expect(asked).toEqual([[route, Date.parse('2026-05-04T00:00+08:00')]])
  expect(vm.calendarData).toMatchObject({ startDate: '2026-05-04', endDate: '2026-05-05', dayLength: 1 })
  expect(layers.modals.map(({ content }) => content)).toEqual(['所选日期已过，请核对后再提交'])
  layers.modals.length = 0
})
