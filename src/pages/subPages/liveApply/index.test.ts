import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import MomentWheels from '@/components/form/MomentWheels.vue'
import { OpenPage } from '@/platform/pages'
import LiveApplyPage from './index.vue'

afterEach(() => void vi.useRealTimers())

test('a form that is left open over midnight lets a live room begin on the new day at the earliest', async () => {
  vi.setSystemTime('2026-04-30T23:50+08:00')
  const $page = new OpenPage('pages/subPages/liveApply/index')
  const stubs = { OrderPayPopups: true, teleport: true }
  const page = mount(LiveApplyPage, { global: { mocks: { $page }, stubs } })
  vi.setSystemTime('2026-05-01T00:10+08:00')
  await page
    .findAll('.picker-row')
    .find((row) => row.text().includes('直播开始时间'))!
    .trigger('click')
  expect(page.getComponent(MomentWheels).props('min')).toEqual(new Date(2026, 4, 1))
})
