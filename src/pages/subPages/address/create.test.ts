import { flushPromises, shallowMount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import AddressCreate from './create.vue'

test('an address is saved once, however often the button is tapped before the page goes', async () => {
  vi.useFakeTimers()
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '添加成功', data: null })
  const back = vi.fn()
  const page = shallowMount(AddressCreate, { global: { mocks: { $page: { back } } } })
  Object.assign(page.vm.form, { name: '林小满', phone: '13800000000', detail: '文三路 1 号' })
  page.vm.code = ['33', '3301', '330106']
  page.vm.saveData()
  await flushPromises()
  page.vm.saveData()
  await vi.runAllTimersAsync()
  expect(post).toHaveBeenCalledOnce()
  expect(back).toHaveBeenCalledOnce()
})
