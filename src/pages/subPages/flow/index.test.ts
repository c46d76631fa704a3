import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import type { CartRow } from '@/components/cart/api'
import CountStepper from '@/components/form/CountStepper.vue'
import PageNavBar from '@/components/template/PageNavBar2.vue'
import { OpenPage } from '@/platform/pages'
import CartPage from './index.vue'

const tea = {
  goods_id: 5,
  goods_sku_id: '',
  goods_name: '龙井',
  goods_price: '98.00',
  total_price: '196.00',
  total_num: '2',
  transport_type: '20',
  iszt: 1,
  isexpress: 1,
  goods_sku: { stock_num: '60' },
}

/** What the back end holds, and what keeps its next answer back. */
let cart: object[]
/** Merchants that come before it. */
let others: object[]
let held: Promise<unknown> | undefined

beforeEach(() => {
  cart = [tea]
  others = []
  held = undefined
  vi.spyOn(app, '_getP').mockImplementation(async (route) => {
    if (route === 'cart/defaultCheck') return { code: 1, data: { default_check: '20' } } as never
    if (route !== 'cart/lists') return { code: 1, data: { cgp: { open: '0' } } } as never
    const goods_list = [...others, { id: 7, goods_list: cart.map((row) => ({ ...row })) }]
    await held
    const states = { cart_open: '1', self_state: '1', express_state: '10' }
    return { code: 1, data: { ...states, goods_list, cart_num: [0, 2, 2, 0] } } as never
  })
})

afterEach(() => {
  vi.restoreAllMocks()
})

const openCart = async () => {
  const $page = new OpenPage('pages/subPages/flow/index')
  const page = shallowMount(CartPage, {
    global: { mocks: { $page }, stubs: { PageLoading: true } },
  })
  $page.run('show')
  await flushPromises()
  const tabs = page.getComponent(PageNavBar)
  return {
    page,
    $page,
    openTab: async (id: string) => {
      tabs.vm.$emit('navItemClick', { id })
      await flushPromises()
    },
    selected: () => tabs.props('current'),
    counts: () => page.findAllComponents(CountStepper).map((stepper) => stepper.props('count')),
    add: () => page.getComponent(CountStepper).vm.$emit('up'),
  }
}

test('goods are ordered as their own tab sends them, also while another tab loads or fails to', async () => {
  const open = vi.spyOn(app, 'navigationTo').mockReturnValue(undefined)
  const { page, openTab, selected } = await openCart()
  page.vm.toggleAll(page.vm.rows as CartRow[])
  let lose = () => {}
  held = new Promise((_, reject) => (lose = () => reject(undefined)))
  await openTab('30')
  page.vm.submit()
  expect(open.mock.lastCall?.[0].url).toMatch(/transport_type=20.*is_express=1/)
  lose()
  await flushPromises()
  expect(selected()).toBe('20')
})

test.each([
  ['another app', true, 1],
  ['another page', false, 0],
])('back from %s, where the cart lay on top: %s, so many goods are ticked: %i', async (_, isTop, count) => {
  const { page, $page } = await openCart()
  page.vm.toggleAll(page.vm.rows as CartRow[])
  vi.spyOn($page, 'isTop').mockReturnValue(isTop)
  $page.run('hide')
  $page.run('show')
  await flushPromises()
  expect(page.vm.checked).toHaveLength(count)
})

test('a count that changes while another tab loads shows there too', async () => {
  const { openTab, counts, add } = await openCart()
  let change = () => {}
  const changed = new Promise<void>((resolve) => (change = resolve))
  vi.spyOn(app, '_postP').mockImplementation(async () => {
    await changed
    cart = [{ ...tea, total_num: 3 }]
    return { code: 1, data: null } as never
  })
  add()
  await openTab('30')
  expect(counts()).toEqual([2])
  change()
  await flushPromises()
  expect(counts()).toEqual([3])
})

test.each([
  ['an old list arrives before the answer', async () => cart],
  ['its answer is lost', () => Promise.reject(undefined)],
])('one less twice never means none, also when %s', async (_, sub) => {
  const { page, counts, openTab } = await openCart()
  const less = () => page.getComponent(CountStepper).vm.$emit('down')
  let answer = () => {}
  const post = vi.spyOn(app, '_postP').mockImplementation(async () => {
    await new Promise<void>((resolve) => (answer = resolve))
    await sub()
    return { code: 1, data: null } as never
  })
  less()
  await openTab('20')
  expect(counts()).toEqual([2])
  // The list that is read after the change is slow.
  held = new Promise(() => {})
  answer()
  await flushPromises()
  less()
  expect(post).toHaveBeenCalledTimes(1)
})

test('goods whose variant has gone can still be taken out', async () => {
  cart = [{ ...tea, spec_type: 20, goods_sku: null }]
  const { page } = await openCart()
  expect(page.getComponent(CountStepper).props()).toMatchObject({ count: 2, isHighest: true })
})

test('a merchant whose goods are all of another kind hides nobody else’s', async () => {
  others = [{ id: 6, goods_list: [] }]
  const { counts } = await openCart()
  expect(counts()).toEqual([2])
})
