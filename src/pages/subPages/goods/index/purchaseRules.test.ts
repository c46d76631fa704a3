import { expect, test } from 'vitest'
import { createGoods } from '../../../../../sample/records/goods'
import type { PurchaseWay } from '@/components/goods/variantChoice'
import { goodsPurchase } from '@/components/purchase/checkoutRoute'
import {
  canAddToCart,
  channelRefusal,
  footerButtons,
  isBelowStartPrice,
  purchaseButtons,
  purchaseTerms,
  type Activities,
  type SaleState,
} from './purchaseRules'

const NONE: Activities = { spike_id: '', group_id: '', bargain_id: '', free_id: '' }
const SENT = { transport_type: 20, is_shopping_cart: 1 }
const sale = (given: Partial<SaleState> = {}): SaleState => ({
  activities: NONE,
  status: 1,
  isInNotice: false,
  isSoldOut: false,
  isCartOpen: true,
  ...given,
})

test.each<[string, object, Partial<SaleState>]>([
  ['book', { is_open_sale: 1, goods_status: 20 }, {}],
  ['booked', { is_open_sale: '2' }, {}],
  ['offShelf', { goods_status: 20 }, { isSoldOut: true }],
  ['notice', {}, { status: 0, isInNotice: true }],
  ['ended', {}, { status: 2, isSoldOut: true }],
  ['soldOut', {}, { isSoldOut: true }],
  ['cart buy', SENT, {}],
  ['buy', SENT, { isCartOpen: false }],
  ['noStock', {}, { activities: { ...NONE, group_id: '6' }, isSoldOut: true }],
  ['alone group', {}, { activities: { ...NONE, group_id: '6' }, status: 2 }],
  ['outright bargain', {}, { activities: { ...NONE, bargain_id: '7' } }],
])('the footer offers "%s"', (buttons, goods, state) => {
  expect(purchaseButtons(createGoods(goods), sale(state)).join(' ')).toBe(buttons)
})

test.each([
  [{}, true, true],
  [{}, false, false],
  [{ is_shopping_cart: 0 }, true, false],
  [{ is_reservation: 1 }, true, false],
])('goods with %j go into the cart, while it is open: %s', (given, isCartOpen, fits) => {
  expect(canAddToCart(createGoods({ ...SENT, ...given }), isCartOpen)).toBe(fits)
})

test.each([
  ['20.00', '100', false],
  ['100.00', '20', true],
  ['', '1', false],
])('a store that delivers from %s refuses %s: %s', (start_price, price, isRefused) => {
  expect(isBelowStartPrice(createGoods({ start_price }), price)).toBe(isRefused)
})

test('a phone outside the activity is told where to go', () => {
  expect(channelRefusal([2, 5], '5', '拼团')).toBe('')
  expect(channelRefusal([2, 3], '6', '砍价')).toBe('当前渠道不可参与活动\n请前往微信小程序,H5,参与砍价活动')
  for (const nobody of [null, []]) expect(channelRefusal(nobody, '6', '砍价')).toBe('当前渠道不可参与活动\n')
})

test.each<[string, Activities, PurchaseWay, object]>([
  ['as usual', NONE, 'buy', { orderType: 'ordinary', membership: 'member_goods' }],
  [
    'in a flash sale',
    { ...NONE, spike_id: '5' },
    'buy',
    { orderType: 'flashSale', flashSaleId: '5', membership: undefined },
  ],
  ['as a group', { ...NONE, group_id: '6' }, 'group', { orderType: 'group', groupId: '6' }],
  [
    'as a group although it is in a free bill',
    { ...NONE, group_id: '6', free_id: '8' },
    'group',
    { orderType: 'group', groupId: '6', freeBillId: undefined },
  ],
  [
    'alone, with a free bill',
    { ...NONE, group_id: '6', free_id: '8' },
    'alone',
    { orderType: 'freeBill', groupId: undefined, freeBillId: '8' },
  ],
  [
    'a group goods alone',
    { ...NONE, group_id: '6' },
    'alone',
    { orderType: 'ordinary', groupId: undefined, membership: 'member_goods' },
  ],
  [
    'for a free bill',
    { ...NONE, free_id: '8', spike_id: '5' },
    'buy',
    { orderType: 'freeBill', freeBillId: '8' },
  ],
])('bought %s, the checkout is told', (_, activities, way, keys) => {
  const goods = createGoods({ is_member_price: 1 })
  expect(goodsPurchase(goods, { ...purchaseTerms(activities, { way, skuId: '11' }) })).toMatchObject({
    skuId: '11',
    ...keys,
  })
})

test("the shortcuts of the footer leave the operator's own record alone", () => {
  const own = [{ input: '推广', type: 5, image: '' }]
  const visitor = { sharesForReward: false, isCommunity: false }
  expect(footerButtons(own, visitor)[0]).toMatchObject({ input: '分享', notDealer: true })
  expect(own).toEqual([{ input: '推广', type: 5, image: '' }])
  expect(footerButtons([], { ...visitor, isCommunity: true })[0].link).toBe('pages/subPages/cgp/order/index')
})
