import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import MomentWheels from '@/components/form/MomentWheels.vue'
import PickerRow from '@/components/form/PickerRow.vue'
import { OpenPage, pages } from '@/platform/pages'
import LiveApplyPage from './index.vue'

const FORM = 'pages/subPages/liveApply/index'

afterEach(() => {
  pages.length = 0
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const openForm = (url = FORM) => {
  const $page = new OpenPage(url)
  const stubs = { OrderPayPopups: true, teleport: true }
  return { $page, page: mount(LiveApplyPage, { global: { mocks: { $page }, stubs } }) }
}

test('a form that is left open over midnight lets a live room begin on the new day at the earliest', async () => {
  vi.setSystemTime('2026-04-30T23:50+08:00')
  const { page } = openForm()
  vi.setSystemTime('2026-05-01T00:10+08:00')
  await page
    .findAll('.picker-row')
    .find((row) => row.text().includes('直播开始时间'))!
    .trigger('click')
  expect(page.getComponent(MomentWheels).props('min')).toEqual(new Date(2026, 4, 1))
})

test('of a merchant’s several stores the one that was picked is applied for', async () => {
  const store = ['湖滨店', '城西店'].map((name) => ({ bus_id: 5, name }))
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data: { set: { open_pay: 0 }, store } })
  const { $page, page } = openForm()
  $page.run('load', {})
  await flushPromises()
  const row = page.getComponent(PickerRow)
  await row.trigger('click')
  await page
    .findAll('[role=radio]')
    .find((one) => one.text() === '城西店')!
    .trigger('click')
  expect(row.get('.value').text()).toBe('城西店')
})

test.each([
  ['home', 6, FORM],
  ['records', 5, `${FORM}?bus_id=6`],
])('whoever comes from the %s of his second merchant applies for that one', async (_, bus_id, url) => {
  const store = ['山茶与海', '青禾小馆'].map((name, place) => ({ bus_id: 5 + place, name }))
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data: { set: { open_pay: 0 }, store } })
  const { $page, page } = openForm(url)
  const home = new OpenPage('pages/subPages/business/index')
  pages.push(Object.assign(home, { instance: { bus_id } }), $page)
  $page.run('load', {})
  await flushPromises()
  expect(page.getComponent(PickerRow).get('.value').text()).toBe('青禾小馆')
})
