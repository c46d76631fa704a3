import { test } from 'vitest'
import { member, shop } from './browser.ts'
import { openPhone } from './wechatPhone.ts'

const ORDERS = 'pages/mainPages/order/index'

/** The sheet stands open for what was in the cart. */
const orderCart = async () => {
  shop.cart = [{ user_id: member.user_id, goods_id: '4', goods_sku_id: '', count: 1 }]
  const road = await openPhone('pages/subPages/flow/index')
  await road.tickCart()
  await road.tap('结算(1)')
  await road.tap('提交订单')
  return road
}

test('a cart whose payment is called off leads to its order', async () => {
  const { page, tap, see, miss, arrive } = await orderCart()
  await tap('确认支付')
  await page.waitForFunction('waiting.length')
  await page.evaluate("settle('cancel')")
  await see('支付失败')
  await page.evaluate("document.dispatchEvent(new Event('visibilitychange'))")
  await tap('确定')
  await arrive(ORDERS)
  await see('待付款')
  await miss('购物车中的商品已变化')
})

test.each([
  ['paid', 'at once', ''],
  ['paid', 'after he was told that nobody knows', ''],
  ['called off', 'at once', 'cancel'],
  ['called off', 'after he was told that nobody knows', 'cancel'],
])(
  'a cart that is %s %s while its buyer looks at his addresses leads him to his orders',
  async (_, when, fault) => {
    const { page, tap, see, miss, arrive, back, lookAway, settle } = await orderCart()
    await lookAway()
    await page.locator('.receipt, .address').first().tap()
    if (when !== 'at once') await tap('确定')
    await settle(fault)
    if (fault && when === 'at once') await tap('确定')
    await back()
    await arrive(ORDERS)
    await miss('购物车中的商品已变化')
    await see(fault ? '待付款' : '待发货')
  },
)
