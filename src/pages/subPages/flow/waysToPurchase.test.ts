import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import { createBackend } from '../../../../sample/backend'
import { createSku, createSpecs, type Listing } from '../../../../sample/records/goods'
import { hotels } from '../../../../sample/records/hotels'
import { giftPacks } from '../../../../sample/records/membership'
import { createShop } from '../../../../sample/shop'
import { setAppRoot, setSiteInfo } from '@/common/site'
import SkuSheet from '@/components/goods/SkuSheet.vue'
import { CHECKOUT, readPurchase } from '@/components/purchase/checkoutRoute'
import { layers } from '@/platform/dialogs'
import { OpenPage, pages, stopPages, topPage } from '@/platform/pages'
import { parseRoute } from '@/platform/routes'
import { storage } from '@/platform/storage'
import BargainPage from '../bargain/index/index.vue'
import GoodsPage from '../goods/index/index.vue'
import GroupPage from '../groups/index/index.vue'
import HotelPage from '../hotel/detail.vue'
import FestivalPage from '../makingFestival/index.vue'
import CardGoodsPage from '../member/member_goods/member_goods.vue'
import RepeatPage from '../myfreeBill/miandiansuccess.vue'

let shop: ReturnType<typeof createShop>
let ask: (route: string, params?: Record<string, string>) => any // eslint-disable-line

beforeEach(() => {
  vi.useFakeTimers()
  setSiteInfo()
  setAppRoot()
  shop = createShop()
  const [user] = shop.users
  shop.tokens.set('t', user)
  storage.set('token', 't')
  storage.set('userInfo', user)
  storage.set('user_id', user.user_id)
  const backend = createBackend(shop)
  ask = (route, params = {}) =>
    (backend(route, { params: { token: 't', ...params } }) as { data: unknown }).data
  vi.stubGlobal('fetch', async (address: string, { body = '' }: { body?: string } = {}) => {
    const query = Object.fromEntries(new URL(address).searchParams)
    const params = { ...query, ...Object.fromEntries(new URLSearchParams(body)) }
    return new Response(JSON.stringify(backend(query.s.replace('api/', ''), { params })))
  })
})

const closeAll = () => {
  stopPages()
  pages.length = 0
  layers.modals.length = 0
}

afterEach(() => {
  closeAll()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const settle = async () => {
  await vi.advanceTimersByTimeAsync(600)
  await flushPromises()
}

/** A page of this route, opened; `buy` taps what buys on it. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
const open = async (component: Component, route: string, buy: (vm: any) => unknown) => {
  const page = new OpenPage(route)
  page.component = component as never
  pages.push(page)
  const global = {
    mocks: { $page: page },
    stubs: {
      [component.name!]: false,
      GoodsBuyMenu: false,
      FestivalShell: false,
      VariantSheet: false,
      PageLoading: true,
    },
  }
  const frame = shallowMount({ render: () => h(component) }, { global })
  await settle()
  await buy(frame.getComponent(component).vm)
  await settle()
  const choice = frame
    .findAllComponents(SkuSheet)
    .map((sheet) => sheet.props('choice'))
    .find(({ isOpen }) => isOpen)
  if (choice) {
    for (const [index, { spec_item_list: items }] of choice.specs.entries()) {
      if (!choice.isChosen(index, items.at(-1)!.signid)) choice.tapItem(index, items.at(-1)!.signid)
    }
    choice.confirm()
    await settle()
  }
}

/** What the checkout is told of the goods, or why it doesn't open. */
const outcome = () => {
  const { route, options } = parseRoute(topPage()!.url)
  const said = layers.modals[0]?.content
  if (route !== CHECKOUT) return said ?? 'nothing'
  const purchase = readPurchase(options)
  if (purchase.isCart) return 'a cart'
  const { kind, skuId, hasParcel, hasPickUp, hasCourier, appointment, packages, isTiered } = purchase
  const variant = skuId === '0' ? undefined : skuId
  return { type: kind.type, variant, hasParcel, hasPickUp, hasCourier, appointment, packages, isTiered }
}

const GOODS = 'pages/subPages/goods/index/index'

interface Way {
  goodsId: () => number
  /** The button of the goods page, if it isn't "buy". */
  button?: string
  query?: string
  /** What was settled before, whatever can be chosen on the page of the goods. */
  settled?: Record<string, object>
  /** What the page of the goods doesn't sell, it still sells. */
  ignores?: string
  go: (id: number) => Promise<void>
}

const groupWay: Way = {
  goodsId: () => 107,
  button: 'group',
  go: (id) => {
    const [{ id: group }] = ask('groups.Groups/getGroupList', { goods_id: String(id) })
    const route = `pages/subPages/groups/index/index?groups_group_id=${group}`
    return open(GroupPage, route, (vm) => vm.onToggleTrade())
  },
}

const WAYS: Record<string, Way> = {
  'join a group': groupWay,
  'buy what was bargained for': {
    goodsId: () => 110,
    button: 'outright',
    settled: { packages: { variant: '21', packages: undefined }, variants: { variant: '11' } },
    ignores: 'a limit that is reached',
    go: (id) =>
      open(BargainPage, `pages/subPages/bargain/index/index?goods_id=${id}&bargain_id=701`, (vm) =>
        vm.toSubmit(),
      ),
  },
  'festival gift bag': {
    goodsId: () => 171,
    go: () =>
      open(FestivalPage, 'pages/subPages/makingFestival/index?theme_festival_id=31', (vm) =>
        vm.handleBtnBuyClick(),
      ),
  },
  'membership goods': {
    goodsId: () => Number(giftPacks(shop)[0].listing.goods.goods_id),
    go: () =>
      open(CardGoodsPage, 'pages/subPages/member/member_goods/member_goods', (vm) => vm.submitOrder()),
  },
  'free bill once more': {
    goodsId: () => 181,
    go: (id) =>
      open(RepeatPage, `pages/subPages/myfreeBill/miandiansuccess?goods_id=${id}&free_id=801`, (vm) =>
        vm.buyAgain(),
      ),
  },
  'hotel room': {
    goodsId: () => 6001,
    query: '&is_reservation_many=1',
    go: async (id) => {
      const [{ merchant }] = hotels(shop)
      await open(HotelPage, `pages/subPages/hotel/detail?id=${merchant.store[0].id}`, async (vm) => {
        vm.calendarData = { startDate: '2030-01-01', endDate: '2030-01-02' }
        await vm.openRoom({ goods_id: id, transport_type: 80 })
        vm.book()
      })
    },
  },
}

const beds = createSpecs({ 床型: ['大床', '双床'] }, () => ({
  goods_price: '88.00',
  groups_price: '66.00',
  groups_stock: 9,
}))
const meals = ['21', '22'].map((spec_sku_id, index) =>
  createSku({
    spec_sku_id,
    title: spec_sku_id,
    goods_price: '88.00',
    groups_price: '66.00',
    groups_stock: index * 9,
    stock_num: index * 9,
  }),
)

const SETTINGS: Record<string, (listing: Listing) => void> = {
  'nothing special': () => {},
  'courier only': ({ goods }) =>
    Object.assign(goods, { transport_type: 20, isexpress: 0, iszt: 0, run_errands: 1 }),
  'appointment before purchase': ({ goods }) =>
    Object.assign(goods, { is_reservation: 1, is_pre_shopping: 1 }),
  packages: ({ goods }) => Object.assign(goods, { is_meal: 1, sku: meals }),
  variants: ({ goods, more }) => {
    Object.assign(goods, { spec_type: 20, sku: beds.sku })
    more.specData = beds.specData
  },
  'a limit that is reached': ({ goods, more }) => {
    Object.assign(goods, { limit_buy: 10, limit_num: 0 })
    if (more.groupData) more.groupData.limit_num = 0
  },
  'a last day that has passed': ({ goods }) =>
    Object.assign(goods, { effect: 10, validity: 30, validity_starttime: [0, 1] }),
}

const CASES = Object.keys(WAYS).flatMap((way) => Object.keys(SETTINGS).map((setting) => [way, setting]))

test.each(CASES)('%s, %s: bought as on the page of the goods', async (name, setting) => {
  const way = WAYS[name]
  const id = way.goodsId()
  const listing = shop.goods.find(({ goods }) => goods.goods_id === id)!
  // Some are sold on their own pages only.
  listing.goods.goods_status = 10
  if (setting !== way.ignores) SETTINGS[setting](listing)
  await open(GoodsPage, `${GOODS}?goods_id=${id}${way.query ?? ''}`, (vm) => {
    if (setting === 'packages') vm.purchase.checkoutPackage('21')
    else vm.buy(way.button ?? 'buy')
  })
  const seen = outcome()
  const settled = way.settled?.[setting]
  const expected = typeof seen === 'object' && settled ? { ...seen, ...settled } : seen
  closeAll()
  if (setting === way.ignores) SETTINGS[setting](listing)
  await way.go(id)
  expect(outcome()).toEqual(expected)
})
