import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { KINDS } from '@/components/goods/kinds'
import { OpenPage } from '@/platform/pages'
import AppointmentInfo from './info.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const PAST = '预约的日期已过'

test.each([
  ['nobody has decided yet', 2, 4, KINDS.inStore, '请耐心等待', '取消预约'],
  ['it is today', 2, 3, KINDS.inStore, '请耐心等待', ''],
  ['nobody has decided in time', 2, 2, KINDS.inStore, PAST, ''],
  ['the guest is expected today', '1', 3, KINDS.inStore, '请按照约定时间到店', ''],
  ['the guest has missed it', '1', 2, KINDS.inStore, PAST, ''],
  ['he has been staying since yesterday', 1, 2, KINDS.room, '请按照约定时间到店', ''],
  ['the guest has missed it, and nothing tells what he has bought', 1, 2, undefined, PAST, ''],
  ['it has no day', 2, undefined, KINDS.inStore, '请耐心等待', ''],
  ['it was refused', 3, 2, KINDS.inStore, '当天有包场', '再次预约'],
])('an appointment of which %s', async (_, audit_status, day, kind, words, button) => {
  vi.setSystemTime('2026-05-03T10:00+08:00')
  const reserve_time = day ? Date.UTC(2026, 4, day, -8) / 1000 : 0
  const order_goods = [{ goods: kind && { transport_type: kind.type } }]
  const data = { apply_id: 5, audit_status, reserve_time, order_goods, refuse_cause: '当天有包场' }
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data })
  const $page = new OpenPage('pages/subPages/subscribe/info')
  const page = shallowMount(AppointmentInfo, { global: { mocks: { $page } } })
  $page.run('load', { order_id: '8' })
  $page.run('show')
  await flushPromises()
  expect(page.get('.state').text()).toContain(words)
  expect(page.findAll('button').map((one) => one.text())).toEqual(button ? [button] : [])
})
