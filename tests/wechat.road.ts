/*
 * Plays payments in WeChat whose result reaches the app late or not at all, and checks that the
 * app neither loses a payment nor takes it twice. Each test opens a page on a simulated phone,
 * starts to pay and looks away. The payment is then settled during the look, on the sample back
 * end or only after a second attempt has begun, and the page has to follow.
 */
import { expect, test } from 'vitest'
import { member, shop } from './browser.ts'
import { newOrder, openPhone } from './wechatPhone.ts'

const ORDERS = 'pages/mainPages/order/index'
const ORDER = 'pages/subPages/order/detail'
const TEA = 'pages/subPages/flow/checkout?goods_id=4&order_type=1&transport_type=20&is_express=1'

test('whoever looks at the app before he pays in WeChat has paid all the same', async () => {
  const order = newOrder()
  const { tap, see, miss, payAfterLook } = await openPhone(`${ORDER}?order_id=${order.order_id}`)
  await tap('去支付')
  await payAfterLook()
  await miss('暂时没有收到支付结果')
  await miss('去支付')
  await see('待发货')
  expect(order.paid).toBeGreaterThan(0)
})

test('a checkout whose payment comes late leads on as ever', async () => {
  shop.cart.push({ user_id: member.user_id, goods_id: '4', goods_sku_id: '', count: 1 })
  const { tap, tickCart, miss, arrive, payAfterLook } = await openPhone('pages/subPages/flow/index')
  await tickCart()
  await tap('结算(1)')
  await tap('提交订单')
  await payAfterLook()
  await arrive('pages/subPages/flow/success')
  await miss('友情提示')
})

test.each([
  ['an order', '去支付', '待发货'],
  ['a pound of tea', '提交订单', '购买成功'],
])('%s that is paid is called so, though WeChat never answers', async (what, button, end) => {
  const route = what === 'an order' ? `${ORDER}?order_id=${newOrder().order_id}` : TEA
  const { page, tap, see, miss, lookAway } = await openPhone(route)
  await tap(button)
  await lookAway()
  // Marks the order as paid on the back end alone, so the app has to find out by asking. The
  // script is a text because waiting exists only in the page.
  await page.evaluate("fetch('/sample/paid?order_id=' + waiting[0].prepayId)")
  await see(end)
  await miss('暂时没有收到支付结果')
})

/** What stands open when the first payment arrives, and its page. */
test.each([
  ['a bill', 'question', '立即买单', 'pages/subPages/payOnline/index?id=1'],
  ['a bill', 'sheet', '立即买单', 'pages/subPages/payOnline/index?id=1'],
  ['a pound of tea', 'sheet', '提交订单', TEA],
  ['a recharge', 'sheet', '立即支付', 'pages/subPages/balance/recharge'],
  ['a card', 'sheet', '立即购买', 'pages/subPages/activeCard/goodCardDetail?id=403'],
  ['an application', 'sheet', '付费申请（￥9.90）', 'pages/subPages/dealer/apply/apply'],
])('%s that is paid after all under the %s is not paid again', async (what, place, button, route) => {
  // Makes the application cost the price that its button shows in the table above.
  Object.assign(shop.setting, { become: 5, apply_pay_price: '9.90' })
  const { page, tap, see, miss, open, lookAway, settle } = await openPhone(route)
  // Runs again for every attempt, so it fills in whatever the page needs before the button.
  const begin = async () => {
    if (what === 'a bill') {
      await page.getByPlaceholder('请输入支付金额').fill('200')
      await see('200.00')
    }
    if (what === 'an application') {
      await page.getByPlaceholder('请输入真实姓名').fill('林小满')
      await tap('微信群')
    }
    await tap(button)
  }
  await begin()
  await lookAway()
  await tap('确定')
  await miss('暂时没有收到支付结果')
  if (what !== 'an application') await open(ORDERS)
  if (what !== 'an application') await open(route)
  await begin()
  await see('上一次没有收到结果')
  // In the question case the first payment arrives while the app still asks whether to submit
  // again. Otherwise the question is answered and the payment sheet is open. Both must close.
  if (place === 'sheet') {
    await tap('再次提交')
    await see('确认支付')
  }
  await settle()
  await see('上一次支付已经成功')
  await miss('上一次没有收到结果')
  await miss('确认支付')
  await tap('确定')
  // An application is made once, so its button is gone.
  if (what === 'an application') return miss(button)
  // Whoever pays now wants one more.
  await begin()
  // The earlier payment is settled, so the sheet opens without the question.
  await see('确认支付')
})
