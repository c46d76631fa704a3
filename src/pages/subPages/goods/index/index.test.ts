import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { createBackend } from '../../../../../sample/backend'
import { createShop } from '../../../../../sample/shop'
import { setAppRoot, setSiteInfo } from '@/common/site'
import { layers } from '@/platform/dialogs'
import { OpenPage, pages, stopPages, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import GoodsPage from './index.vue'
import type { PurchaseButton } from './purchaseRules'

const ROUTE = 'pages/subPages/goods/index/index'

interface Asked {
  route: string
  params: Record<string, string>
}

let asked: Asked[]
/** Answers wait here while the connection is slow. */
let waiting: (() => void)[] | null
let shop: ReturnType<typeof createShop>

beforeEach(() => {
  vi.useFakeTimers()
  setSiteInfo()
  setAppRoot()
  asked = []
  waiting = null
  shop = createShop()
  const backend = createBackend(shop)
  vi.stubGlobal('fetch', async (address: string, { body = '' }: { body?: string } = {}) => {
    const query = Object.fromEntries(new URL(address).searchParams)
    const params = { ...query, ...Object.fromEntries(new URLSearchParams(body)) }
    const route = query.s.replace('api/', '')
    asked.push({ route, params })
    if (waiting) await new Promise<void>((resolve) => waiting?.push(resolve))
    return new Response(JSON.stringify(backend(route, { params })))
  })
})

afterEach(() => {
  stopPages()
  layers.modals.length = 0
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const requests = (route: string) => asked.filter((one) => one.route === route).map(({ params }) => params)

const settle = async (time = 0) => {
  await vi.advanceTimersByTimeAsync(time)
  await flushPromises()
}

const open = async (query: string) => {
  const page = new OpenPage(`${ROUTE}?${query}`)
  page.component = GoodsPage
  pages.push(page)
  // The page is the page's own component only below another one, as in its frame.
  const frame = shallowMount(
    { render: () => h(GoodsPage) },
    {
      global: { mocks: { $page: page }, stubs: { GoodsPage: false, GoodsBuyMenu: false, PageLoading: true } },
    },
  )
  const { vm } = frame.getComponent(GoodsPage)
  await settle()
  return { page, vm }
}

test('an answer that comes after the person has left starts nothing', async () => {
  storage.set('appSetting', { barrage: { is_barrage: '1' } })
  waiting = []
  const { page, vm } = await open('goods_id=3')
  page.run('hide')
  const late = waiting
  waiting = null
  late.forEach((answer) => answer())
  await settle(20_000)
  expect([vm.detail?.goods_id, requests('Goods/barrage').length]).toEqual([3, 0])
  page.run('show')
  await settle(6000)
  expect([requests('Goods/barrage').length, vm.showTips]).toEqual([1, true])
})

test('after its opening time a sale is asked for again and again, but only once at a time', async () => {
  const goods = shop.goods.find((listing) => listing.goods.goods_id === 114)!.goods
  goods.open_sale_time = Date.now() - 1000
  const { page } = await open('goods_id=114')
  waiting = []
  await settle(5000)
  expect(requests('goods/detail')).toHaveLength(2)
  const late = waiting
  waiting = null
  late.forEach((answer) => answer())
  await settle(3000)
  const count = requests('goods/detail').length
  expect(count).toBeGreaterThan(3)
  page.close()
  await settle(5000)
  expect(requests('goods/detail')).toHaveLength(count)
})

test.each([
  ['inside its notice', 104, '502'],
  ['long before', 105, undefined],
])('a flash sale counted down %s asks with its id: %s → %s', async (_, id, spikeId) => {
  const { vm } = await open(`goods_id=${id}`)
  vm.onActivityEnd()
  expect(requests('goods/detail').map(({ spike_id: sent }) => sent)).toEqual([undefined, spikeId])
})

const logIn = () => {
  const user = shop.users[0]
  shop.tokens.set('t', user)
  storage.set('token', 't')
  storage.set('userInfo', user)
}

test.each<[number, PurchaseButton, string]>([
  [1, 'buy', 'pages/subPages/flow/checkout?order_type=1&goods_id=1&goods_num=1&transport_type=10&'],
  [105, 'buy', 'pages/subPages/flow/checkout?order_type=3&'],
  [107, 'alone', 'pages/subPages/flow/checkout?order_type=1&'],
  [107, 'group', 'pages/subPages/flow/checkout?order_type=2&'],
  [109, 'group', '活动已结束'],
  [110, 'outright', 'pages/subPages/flow/checkout?order_type=1&'],
  [110, 'bargain', 'pages/subPages/bargain/index/index?goods_id=110&bargain_id=701'],
  [119, 'buy', 'pages/subPages/shopDetail/shopDetail?bus_id=1&store_id=301&addGoodsId=119&cityCateId=12'],
  [120, 'buy', 'pages/subPages/flow/checkout?order_type=7&'],
  [123, 'buy', '当前商品已过期'],
  [124, 'buy', '购买数量已达上限'],
])('goods %i, button "%s" leads to %s', async (id, button, outcome) => {
  logIn()
  const { vm } = await open(`goods_id=${id}`)
  vm.buy(button)
  vm.buy(button)
  await settle()
  expect(layers.modals[0]?.content ?? topPage()?.url).toContain(outcome)
  expect(pages.length).toBe(outcome.startsWith('pages') ? 2 : 1)
})

test('a store that delivers from more gets the variant that was chosen', async () => {
  logIn()
  Object.assign(shop.goods.find((listing) => listing.goods.goods_id === 3)!.goods, {
    ...{ start_price: '100.00', is_automatic: 1, delivery_store_id: 305 },
  })
  const { vm } = await open('goods_id=3')
  vm.goodsSubmit({ btnType: 'confirm', goods_num: 1, goods_price: '22.00', goods_sku_id: '12_23' })
  await settle()
  expect(requests('cart/add')).toMatchObject([{ goods_sku_id: '12_23', cart_type: 'store_wm' }])
  expect(topPage()?.url).toContain('addGoodsId=3')
})
