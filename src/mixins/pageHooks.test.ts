import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import PageFrame from '@/components/frame/PageFrame.vue'
import { loadPage } from '@/config/pageFiles'
import { goBack, pages, pushPage, relaunchPage, startPages, stopPages } from '@/platform/pages'

vi.mock('@/config/pageFiles', () => ({
  loadedPage: () => undefined,
  loadPage: vi.fn(),
  preloadFor: () => undefined,
}))

const ORDERS = 'pages/mainPages/order/index'
const GOODS = 'pages/subPages/goods/index/index'
const NAMES: Record<string, string> = { [ORDERS]: 'orders', [GOODS]: 'goods' }

let heard: string[] = []
const take = () => heard.splice(0).join(', ')

const tell = (hook: string) =>
  function (this: object) {
    const { $page } = this as { $page: (typeof pages)[number] }
    heard.push(`${NAMES[$page.route] ?? 'home'} ${hook}`)
  }

const Page = defineComponent({
  page: {
    load: tell('load'),
    show: tell('show'),
    ready: tell('ready'),
    hide: tell('hide'),
    unload: tell('unload'),
  },
  render: () => h('i'),
})

const Stack = () => pages.map((page) => h(PageFrame, { page, key: page.id }))

const setBackground = (isHidden: boolean) => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isHidden ? 'hidden' : 'visible')
  document.dispatchEvent(new Event('visibilitychange'))
}

let stack: ReturnType<typeof mount>

beforeEach(async () => {
  vi.mocked(loadPage).mockResolvedValue(Page)
  startPages()
  stack = mount(Stack)
  await flushPromises()
  heard = []
})

afterEach(() => {
  stopPages()
  stack.unmount()
  vi.restoreAllMocks()
})

test('pages hear how they come and go', async () => {
  pushPage(ORDERS)
  await flushPromises()
  expect(take()).toBe('home hide, orders load, orders show, orders ready')
  pushPage(GOODS)
  await flushPromises()
  take()
  goBack()
  expect(take()).toBe('goods unload, orders show')
  relaunchPage(GOODS)
  await flushPromises()
  expect(take()).toBe('orders unload, home unload, goods load, goods show, goods ready')
})

test('a page whose code comes late is shown when it is seen, and never after it was closed', async () => {
  let arrive = (_page: typeof Page) => {}
  const late = () => vi.mocked(loadPage).mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  late()
  pushPage(ORDERS)
  await flushPromises()
  pushPage(GOODS)
  await flushPromises()
  take()
  arrive(Page)
  await flushPromises()
  expect(take()).toBe('orders load, orders ready')
  goBack()
  expect(take()).toBe('goods unload, orders show')

  late()
  pushPage(GOODS)
  await flushPromises()
  goBack()
  take()
  arrive(Page)
  await flushPromises()
  expect(take()).toBe('')
})

test('in the background nothing is shown, and the page on top hears of the return once', async () => {
  setBackground(true)
  expect(take()).toBe('home hide')
  pushPage(ORDERS)
  await flushPromises()
  expect(take()).toBe('orders load, orders ready')
  setBackground(false)
  expect(take()).toBe('orders show')
})
