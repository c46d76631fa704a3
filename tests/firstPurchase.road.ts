import { expect, test } from 'vitest'
import { openApp, shop, type Road } from './browser'

const NOODLES = '片儿川面 + 卤蛋 单人午餐'

const GOODS = 'pages/subPages/goods/index/index'
const CHECKOUT = 'pages/subPages/flow/checkout'

/** From the home page to the payment sheet, as somebody whom the app has never seen. */
const shopAsStranger = async ({ page, tap, arrive }: Road, mobile: string) => {
  const fill = (field: string, text: string) => page.locator(`input[name=${field}]`).fill(text)
  const submit = (label: string) => page.getByRole('button', { name: label, exact: true }).last().tap()
  await page.getByRole('button', { name: '关闭' }).tap()
  await tap(NOODLES)
  await arrive(GOODS)
  await tap('立即购买')

  await arrive('pages/mainPages/login/newlogin')
  await tap('注册')
  await fill('mobile', mobile)
  await tap('验证码')
  await fill('verCode', '123456')
  await fill('password', 'secret1')
  await fill('againPassword', 'secret1')
  await submit('注册')
  await tap('去登陆')
  await fill('mobile', mobile)
  await fill('password', 'secret1')
  await submit('登录')

  await arrive(GOODS)
  await buy({ tap, arrive })
}

const buy = async ({ tap, arrive }: Pick<Road, 'tap' | 'arrive'>) => {
  await tap('立即购买')
  await arrive(CHECKOUT)
  await tap('提交订单')
}

/** From the paid order to a used code. */
const useCode = async ({ page, see, tap, arrive, back }: Road) => {
  await tap('演练：支付成功')
  await arrive('pages/subPages/flow/success')
  await tap('查看订单')
  await see('待使用')
  await tap('查看券码')
  await arrive('pages/mainPages/order/confirm')
  const [{ code }] = shop.orders[0].codes
  await see(code)
  const desk = await page.context().newPage()
  await desk.goto(`/sample/scan?code=${code}`)
  await desk.close()
  await back()
  await see('已完成')
}

test('a stranger registers, buys, pays and uses the code', async () => {
  const road = await openApp()
  await shopAsStranger(road, '13912345678')
  await road.tap('确认支付')
  await useCode(road)
  expect(shop.orders).toHaveLength(1)
})

test('the same road with slow answers, and a connection that breaks while paying', async () => {
  const road = await openApp()
  road.page.setDefaultTimeout(20_000)
  await road.slowDown(700)
  await shopAsStranger(road, '13912345679')
  await road.see('确认支付')
  await road.mendConnection()
  // The price is read once more before the order leaves.
  await road.page.route(/order\/buyNow/, (call) =>
    call.request().method() === 'POST' ? call.abort() : call.continue(),
  )
  await road.tap('确认支付')
  await road.see('以免重复支付')
  await road.miss('正在处理...')
  await road.tap('确定')
  await road.page.unroute(/order\/buyNow/)
  await road.slowDown(700)

  // Nobody knows whether the order stands: the app leads to the orders before it takes another one.
  await road.tap('提交订单')
  await road.tap('去查看')
  await road.see('您还没有订单信息哦')
  await road.back()
  await buy(road)
  await road.tap('再次提交')
  await road.tap('确认支付')
  await useCode(road)
  expect(shop.orders).toHaveLength(2)
}, 180_000)
