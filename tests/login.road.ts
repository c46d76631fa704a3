import { expect, test } from 'vitest'
import { member, openApp } from './browser'

const PAY = 'pages/subPages/payOnline/index'
const LOGIN = 'pages/mainPages/login/newlogin'

test('three refusals open one login page, and the login leads back to the same address', async () => {
  const written = (note: string) =>
    `${PAY}?id=1${note}&title=客家 "围屋"+1&link=https%3A%2F%2Fx.cn%2F%3Fa%3D1%2526b`
  const road = await openApp()
  const { page, answer, arrive, url, back } = road
  await answer('setting/index', { code: -1 })
  await answer('payonline.PayOnline/calculatedAmount', { code: -1 })
  let refuseLate = () => {}
  const late = new Promise<void>((resolve) => (refuseLate = resolve))
  await page.route(/payInfo/, (call) => late.then(() => call.fulfill({ body: '{"code":-1}' })))
  await page.evaluate((hash) => (location.hash = hash), `#/${written('&note=')}`)
  await arrive(LOGIN)
  await page.locator('input[name=mobile]').fill(member.mobile)
  const refused = page.waitForResponse(/payInfo/)
  refuseLate()
  await refused
  await page.unroute(/payInfo/)
  await page.locator('input[name=password]').fill(member.password)
  expect(await page.locator('input[name=mobile]').inputValue()).toBe(member.mobile)

  await road.mendConnection()
  await page.getByRole('button', { name: '登录', exact: true }).last().tap()
  await arrive(PAY)
  expect(await url()).toBe(written(''))
  await back()
  await arrive('pages/mainPages/index/index')
})
