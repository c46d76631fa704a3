import { expect, test } from 'vitest'
import { openApp, shop, type Road } from './browser'

const NOODLES = '片儿川面 + 卤蛋 单人午餐'

/** From the home page to a used code, as somebody whom the app has never seen. */
const buyAsStranger = async (road: Road, mobile: string, onPaying = async () => {}) => {
  const { page, see, tap, arrive } = road
  await page.getByRole('button', { name: '关闭' }).tap()
  await tap(NOODLES)
  await arrive('pages/subPages/goods/index/index')
  await tap('立即购买')

  await arrive('pages/mainPages/login/newlogin')
  const fill = (field: string, text: string) => page.locator(`input[name=${field}]`).fill(text)
  const submit = (label: string) => page.getByRole('button', { name: label, exact: true }).last().tap()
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

  await arrive('pages/subPages/goods/index/index')
  await tap('立即购买')
  await submit('立即购买')
  await arrive('pages/subPages/flow/checkout')
  await tap('提交订单')
  await tap('微信支付')
  await onPaying()
  await tap('确认支付')
}

const useCode = async ({ page, see, tap, arrive }: Road) => {
  await arrive('pages/subPages/flow/success')
  await tap('查看订单')
  await see('待使用')
  await tap('查看券码')
  await arrive('pages/mainPages/order/confirm')
  const code = shop.orders[0].codes[0].code
  await see(code)
  const desk = await page.context().newPage()
  await desk.goto(`/sample/scan?code=${code}`)
  await desk.close()
}

test('a stranger registers, buys, pays and uses the code', async () => {
  const road = await openApp()
  await buyAsStranger(road, '13912345678')
  await road.tap('演练：支付成功')
  await useCode(road)
  await road.back()
  await road.see('已完成')
  expect(shop.orders).toHaveLength(1)
})
