import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import WeatherPage from './index.vue'

test('provinces come page by page; one that failed is asked for again near the end', async () => {
  const provinces = Array.from({ length: 12 }, (_, index) => ({ province_name: `省${index}`, text: [] }))
  let isDown = true
  const ask = vi.spyOn(app, '_getP').mockImplementation(async (_, { page, list_rows: size } = {}) => {
    if (isDown) throw undefined
    const start = (Number(page) - 1) * Number(size)
    return { code: 1, data: { data: provinces.slice(start, start + Number(size)), last_page: 3 } } as never
  })
  const stubs = { VanSwipe: { methods: { swipeTo() {} }, template: '<div />' } }
  const $page = new OpenPage('pages/subPages/weather/index')
  const page = mount(WeatherPage, { global: { mocks: { $page }, stubs } })
  const tap = async (target: string, place = 0) => {
    await page.findAll(target)[place].trigger('click')
    await flushPromises()
    return page.findAll('.strip button').length
  }
  $page.run('load', {})
  await flushPromises()
  expect(await tap('.retry')).toBe(0)
  isDown = false
  expect(await tap('.retry')).toBe(5)
  expect(await tap('.strip button', 1)).toBe(5)
  isDown = true
  expect(await tap('.strip button', 4)).toBe(5)
  isDown = false
  expect(await tap('.strip button', 2)).toBe(10)
  expect(await tap('.strip button', 9)).toBe(12)
  const asked = ask.mock.calls.length
  expect([await tap('.strip button', 11), ask.mock.calls.length]).toEqual([12, asked])
})
