import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import type { Address } from './api'
import AddressList from './index.vue'

afterEach(() => {
  vi.restoreAllMocks()
})

test('a new default address stays marked when a list that was asked for before arrives late', async () => {
  let saved = 1
  const answers: (() => void)[] = []
  vi.spyOn(app, '_getP').mockImplementation(() => {
    const list = [1, 2].map((id) => ({ address_id: id, default: id === saved ? 1 : 0 }))
    return new Promise((resolve) => answers.push(() => resolve({ code: 1, data: { list } } as never)))
  })
  vi.spyOn(app, '_postP').mockImplementation(async () => {
    saved = 2
    return { code: 1, data: null } as never
  })
  const $page = new OpenPage('pages/subPages/address/index')
  const page = shallowMount(AddressList, { global: { mocks: { $page }, stubs: { PageLoading: true } } })
  const answer = async () => {
    answers.splice(0).forEach((send) => send())
    await flushPromises()
  }
  const marked = () =>
    page.findAll('[role=radio]').map((radio) => radio.attributes('aria-checked') === 'true')
  $page.run('load', {})
  $page.run('show')
  await answer()
  expect(marked()).toEqual([true, false])

  $page.run('show')
  page.vm.setDefault((page.vm.list.rows as Address[])[1])
  await flushPromises()
  await answer()
  expect(marked()).toEqual([false, true])
})
