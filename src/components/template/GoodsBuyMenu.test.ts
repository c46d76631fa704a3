/*
 * Opens the purchase sheet through its exposed `onToggleTrade` and checks what ends up in the
 * `submit` event. `open` mounts the sheet with sample goods and returns helpers that find buttons
 * by their text, so a label that is not on the screen makes a tap do nothing. Time matters here:
 * the clock stands still, and taps without `read()` between them happen at the same instant.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GroupActivity, Sku } from '@/components/goods/goods'
import { createGoods, createSku, createSpecs, type GoodsGiven } from '../../../sample/records/goods'
import GoodsBuyMenu from './GoodsBuyMenu.vue'

// Only `Date` is faked. Real timers and promises go on running, so awaiting a render still works
// while the tests decide how far apart two taps are.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

/** Long enough for the next tap not to count as the second of a double tap. */
const read = () => vi.setSystemTime(Date.now() + 500)

/**
 * Four variants whose price hangs on the colour alone: 白 costs 79.00 and 青 99.00 in both sizes. A
 * wrong variant of the other colour therefore shows in the price too.
 */
const shirts = () =>
  createSpecs({ 颜色: ['白', '青'], 尺码: ['S', 'L'] }, ([color]) => ({
    goods_price: color === '白' ? '79.00' : '99.00',
  }))

const open = (given: GoodsGiven, props = {}) => {
  const { specData, sku } = shirts()
  const slot = { template: '<div><slot /></div>' }
  // `given` comes after `sku`, so a test can replace the shirts while the rest of the goods stays
  // as it was. The stubs only render their slot, which keeps the content of the sheet findable.
  const menu = mount(GoodsBuyMenu, {
    props: { goodsDetail: createGoods({ sku, ...given }), goodsSpec: specData, ...props },
    global: { stubs: { PopupView: slot, PageLayer: slot } },
  })
  const buttons = () => menu.findAll('footer button').map((button) => button.text())
  const tap = async (text: string) => {
    const button = menu.findAll('button').find((one) => one.text() === text)
    await button?.trigger('click')
  }
  return { menu, buttons, tap, submitted: () => menu.emitted('submit')?.flat() }
}

/**
 * The ids become 20 and 21, so asking for 21 has to give the second price, 398.00, and not that of
 * the first in the list.
 */
const packages = ['128.00', '398.00'].map((goods_price, index) =>
  createSku({ spec_sku_id: `2${index}`, goods_price }),
)

test.each<[string, GoodsGiven, object, object]>([
  [
    'one variant',
    { sku: [createSku({ goods_price: '9.90' })] },
    {},
    { goods_sku_id: '', goods_price: '9.90' },
  ],
  [
    'one variant, whatever kind they are',
    { spec_type: 20, sku: [createSku({ spec_sku_id: '11', goods_price: '9.90' })] },
    { goodsSpec: [] },
    { goods_sku_id: '11', goods_price: '9.90' },
  ],
  [
    'packages, with the price of the one that was tapped',
    { sku: packages, is_meal: 1 },
    { pGoodSkuId: '21' },
    { goods_sku_id: '21', goods_price: '398.00' },
  ],
])('goods with %s are bought without a choice', (_, given, props, bought) => {
  const { menu, submitted } = open(given, props)
  menu.vm.onToggleTrade('addCart')
  // Without a choice to make the sheet stays shut, and the submission happens within the call
  // itself, with no render awaited.
  expect(menu.vm.showBuyMenu).toBe(false)
  expect(submitted()).toEqual([{ btnType: 'addCart', goods_num: 1, ...bought }])
})

test('what a buyer has to know comes before the purchase', async () => {
  const { menu, tap, submitted } = open({ sku: [createSku()], buy_tip: '请提前一天预约' })
  menu.vm.onToggleTrade()
  await menu.vm.$nextTick()
  expect(submitted()).toBeUndefined()
  await tap('我知道了')
  expect(submitted()).toHaveLength(1)
})

test('the marked variant is bought, in whatever order the back end lists them', async () => {
  // Reversed, the list starts with a variant that costs 99.00. Whoever took the first entry
  // instead of the marked 白 and S, `11_21`, would submit that price.
  const { menu, tap, submitted } = open({ sku: shirts().sku.reverse() })
  menu.vm.onToggleTrade()
  await menu.vm.$nextTick()
  expect(menu.text()).toContain('79.00')
  read()
  await tap('确定')
  expect(submitted()).toMatchObject([{ goods_sku_id: '11_21', goods_price: '79.00' }])
  expect(menu.vm.showBuyMenu).toBe(false)
})

test('goods that are not sold now can be looked at', async () => {
  const { menu, buttons } = open({}, { refusal: '已下架' })
  menu.vm.onToggleTrade()
  await menu.vm.$nextTick()
  // A boolean attribute that is set reads as an empty string; an enabled button would give
  // `undefined`.
  expect([buttons(), menu.get('footer button').attributes('disabled')]).toEqual([['已下架'], ''])
})

test('the second of two quick taps neither buys what nobody chose nor opens the sheet again', async () => {
  const { menu, tap, submitted } = open({})
  menu.vm.onToggleTrade('addCart')
  // This tap falls in the same instant as the opening, so it counts as the second half of a double
  // tap and must leave the sheet open with nothing submitted.
  await tap('确定')
  expect([menu.vm.showBuyMenu, submitted()]).toEqual([true, undefined])
  read()
  await tap('确定')
  await tap('确定')
  // Still the same instant as the purchase: the sheet has just closed, and this call must not open
  // it again.
  menu.vm.onToggleTrade()
  expect([menu.vm.showBuyMenu, submitted()?.length]).toEqual([false, 1])
})

test('a choice outlives a reload of the goods, unless the variant has gone', async () => {
  const { menu, tap, buttons, submitted } = open({})
  menu.vm.onToggleTrade()
  await tap('青')
  await tap('L')
  // The new goods are fresh objects with the same ids. The choice survives only if it is matched
  // by value and not by identity.
  await menu.setProps({ goodsDetail: createGoods({ sku: shirts().sku }), goodsSpec: shirts().specData })
  await tap('确定')
  expect(submitted()).toMatchObject([{ goods_sku_id: '12_22', goods_price: '99.00' }])

  read()
  menu.vm.onToggleTrade()
  await tap('青')
  await tap('L')
  // Dropping the last of the four variants takes 青 with L away. The choice is cleared at once, and
  // choosing the same pair again finds no stock.
  await menu.setProps({ goodsDetail: createGoods({ sku: shirts().sku.slice(0, 3) }) })
  expect(buttons()).toEqual(['请选择规格'])
  await tap('青')
  await tap('L')
  expect(buttons()).toEqual(['暂无库存'])
})

const group = (given: Partial<GroupActivity> = {}): GroupActivity => ({
  stime: 0,
  etime: 0,
  join_num: 3,
  groups_price: '39.00',
  is_show_groups: 1,
  groupsNumber: 2,
  is_limit: 1,
  limit_num: 3,
  ...given,
})

// Nothing is tapped here, so the figures come from the variant as such. Way 1 shows its own price
// and stock, way 2 the group's 39.00 and 7.
test('price and stock follow the way of buying before anything is chosen', async () => {
  const { specData, sku } = createSpecs({ 周期: ['一个月', '三个月'] }, () => ({
    goods_price: '59.00',
    groups_price: '39.00',
    groups_stock: 7,
  }))
  const { menu } = open(
    { sku },
    { goodsSpec: specData, specDisabled: true, goodsActivity: { group_id: '6', groupData: group() } },
  )
  const seen = []
  for (const groupBuyType of ['1', '2']) {
    await menu.setProps({ groupBuyType })
    seen.push(menu.vm.choice.shown)
  }
  expect(seen).toMatchObject([
    { price: '59.00', stock: 400 },
    { price: '39.00', stock: 7 },
  ])
})

// Way 2 obeys the group: with a limit of 3, two bought still leave both buttons and three close
// the sale, while the string '0' must count as nothing bought. A variant with `is_use` off cannot
// be chosen, so its label stays as before the tap. Way 1 ignores the limit, `groups_stock` and
// `is_use`, and looks at `stock_num` alone.
test.each<[string, Partial<GroupActivity>, Partial<Sku>, string[]]>([
  ['2', {}, {}, ['去参团', '开团']],
  ['2', { groupsNumber: 0 }, {}, ['确定']],
  ['2', { buyNumber: '2' }, {}, ['去参团', '开团']],
  ['2', { buyNumber: '3' }, {}, ['您已到达购买上限']],
  ['2', { buyNumber: '0', limit_num: 1 }, {}, ['去参团', '开团']],
  ['2', {}, { groups_stock: 0 }, ['暂无库存', '暂无库存']],
  ['2', {}, { is_use: '0' }, ['请选择规格']],
  ['2', {}, { is_use: 0 }, ['请选择规格']],
  ['1', {}, {}, ['确定']],
  ['1', { buyNumber: '3' }, { groups_stock: 0, is_use: false }, ['确定']],
  ['1', {}, { stock_num: 0 }, ['暂无库存']],
])('bought in way %s in a group with %j, a variant with %j: %j', async (groupBuyType, given, of, labels) => {
  const { specData, sku } = createSpecs({ 周期: ['一个月'] }, () => ({ groups_stock: 5, ...of }))
  const { menu, tap, buttons } = open(
    { sku, spec_type: 20 },
    {
      goodsSpec: specData,
      specDisabled: true,
      groupBuyType,
      goodsActivity: { group_id: '6', groupData: group(given) },
    },
  )
  menu.vm.onToggleTrade()
  await menu.vm.$nextTick()
  expect(buttons()).toEqual(['请选择规格'])
  await tap('一个月')
  expect(buttons()).toEqual(labels)
})
