import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { hideLoading } from '@/common/loadingEvent'
import { layers } from '@/platform/dialogs'
import { OpenPage, startPages, stopPages } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import Loading from './Loading.vue'
import WriteHint from '@/components/frame/WriteHint.vue'

const GOODS = 'pages/subPages/goods/index/index'

afterEach(() => {
  stopPages()
  layers.modals.splice(0)
  vi.unstubAllGlobals()
})

const on = (route: string) => ({ global: { mocks: { $page: new OpenPage(route) } } })

test('the covers of all open pages lift together, and leave a way back where they hide it', async () => {
  const covers = [GOODS, 'pages/mainPages/order/index'].map((route) => mount(Loading, on(route)))
  expect(covers.map((cover) => cover.find('button').exists())).toEqual([true, false])
  startPages()
  await hideLoading()
  await flushPromises()
  expect(covers.map((cover) => cover.find('.page-loading').exists())).toEqual([false, false])
})

test('a closed account can be opened again; a refusal leaves the notice', async () => {
  storage.set('iswrite', '2')
  const { $page } = on(GOODS).global.mocks
  mount(WriteHint, { global: { mocks: { $page } } })
  await flushPromises()
  const notice = $page.layerHost
  const activate = async (answer: object) => {
    vi.stubGlobal('fetch', async () => new Response(JSON.stringify(answer)))
    notice.querySelector('button')!.click()
    await vi.waitFor(() => expect(layers.loading).toBe(null))
    await flushPromises()
  }
  await activate({ code: 0, msg: '暂时不能激活' })
  expect([layers.modals[0].content, notice.textContent]).toEqual([
    '暂时不能激活',
    expect.stringContaining('你已注销此平台账号'),
  ])
  await activate({ code: 1 })
  expect([notice.textContent, store.state.iswrite, storage.get('iswrite')]).toEqual(['', 1, 1])
  expect(layers.toast?.title).toBe('账号激活成功')
})
