import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { layers } from '@/platform/dialogs'
import { OpenPage } from '@/platform/pages'
import GoodsEdit from './edit.vue'

afterEach(() => void vi.restoreAllMocks())

const openEditor = async (options: Record<string, string>) => {
  const $page = new OpenPage('pages/subPages/goodsManage/edit')
  const { vm } = shallowMount(GoodsEdit, { global: { mocks: { $page } } })
  $page.run('load', options)
  $page.run('show')
  await flushPromises()
  return vm
}

test('a new item of a page for one store is sold there, and the courier comes there', async () => {
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data: null })
  const vm = await openEditor({ bus_id: '2', store_id: '304' })
  const sku = [{ goods_price: '9.9', line_price: '12', stock_num: '5' }]
  Object.assign(vm.form, { transport_type: 20, goods_name: '热拿铁', category_id: [12], sku })
  const file = { file_path: 'https://a/1.png' }
  vm.photos.open([file])
  vm.delivery.run_errands = 1
  vm.takeDelivery()
  vm.save()
  await flushPromises()
  layers.modals[0].settle({ confirm: true, cancel: false })
  await flushPromises()
  expect(post.mock.lastCall).toMatchObject([
    'Goods/addGoods',
    { bus_id: '2', store_id: '["304"]', delivery_store_id: '304', image: JSON.stringify([file]) },
  ])
})

test('another type drops the deliveries that nobody could see any more', async () => {
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '', data: null })
  const vm = await openEditor({ bus_id: '2', store_id: '304' })
  vm.chooseType(20)
  Object.assign(vm.delivery, { isexpress: 1, delivery_id: 3, run_errands: 1 })
  vm.takeDelivery()
  vm.chooseType(80)
  expect(vm.form).toMatchObject({ isexpress: 0, delivery_id: '', run_errands: 0, delivery_store_id: '' })
})

test('the type of an item is known once its name has arrived', async () => {
  let answer = () => {}
  vi.spyOn(app, '_getP').mockResolvedValue({ code: 1, data: { transport_type: '60' } })
  vi.spyOn(app, '_postP').mockImplementation((route) => {
    const data = route === 'Goods/goodsType' ? [{ transport_type: 60, name: '门票商品' }] : []
    return new Promise((resolve) => {
      const send = () => resolve({ code: 1, data } as never)
      if (data.length) answer = send
      else send()
    })
  })
  const vm = await openEditor({ bus_id: '2', goods_id: '9' })
  expect(vm.type).toBeUndefined()
  answer()
  await flushPromises()
  expect(vm.type?.name).toBe('门票商品')
})
