import { expect, test } from 'vitest'
import { lineOf } from '../sample/records/orderLines.ts'
import { createCode, createOrder } from '../sample/records/orders.ts'
import { createUser } from '../sample/records/user.ts'
import { member, openApp, shop } from './browser.ts'

const PAY = 'pages/subPages/payOnline/index'
const LOGIN = 'pages/mainPages/login/newlogin'

test('three refusals open one login page, and the login leads back to the same address', async () => {
  const written = `${PAY}?id=1&note=&title=客家 "围屋"+1&link=https%3A%2F%2Fx.cn%2F%3Fa%3D1%2526b`
  const road = await openApp('', { stored: { token: 'run out' } })
  const { page, answer, arrive, url, back } = road
  // What the home page asks for must not be refused in its place.
  await page.waitForLoadState('networkidle')
  await answer('setting/index', { code: -1 })
  await answer('payonline.PayOnline/calculatedAmount', { code: -1 })
  let refuseLate = () => {}
  const late = new Promise<void>((resolve) => (refuseLate = resolve))
  await page.route(/payInfo/, (call) => late.then(() => call.fulfill({ body: '{"code":-1}' })))
  await page.evaluate((hash) => (location.hash = hash), `#/${written}`)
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
  expect(await url()).toBe(written)
  await back()
  await arrive('pages/mainPages/index/index')
})

test('a stranger registers on the way, and comes back to the address that asked for the login', async () => {
  const asked = 'pages/subPages/flow/checkout?goods_id=1&goods_sku_id=1&goods_num=2&note=客 1+1'
  const { page, arrive, tap, see, url, cutConnection, mendConnection } = await openApp(asked)
  const fill = (field: string, text: string) => page.locator(`input[name=${field}]`).fill(text)
  const submit = () => page.locator('form button').last().tap()
  const refused = async (reason: string) => {
    await submit()
    await see(reason)
    await tap('确定')
  }
  await arrive(LOGIN)
  await tap('注册')
  await tap('验证码')
  await see('请填写手机号')
  await tap('确定')
  await fill('mobile', member.mobile)
  await cutConnection()
  await tap('验证码')
  await see('暂时连不上服务，请稍后再试')
  await mendConnection()
  await tap('验证码')
  await see('60S')
  await page.keyboard.type('000000')
  await fill('password', 'secret1')
  await fill('againPassword', 'secret2')
  await refused('两次密码输入不一致')
  await fill('againPassword', 'secret1 ')
  await refused('验证码错误')
  await fill('verCode', '123456')
  await refused('该手机号已注册，请直接登录')
  await fill('mobile', '+86 139 0000 7777')
  await submit()
  await tap('去登陆')
  await fill('mobile', '13900007777')
  await fill('password', 'secret1')
  await submit()
  await see('提交订单')
  expect(await url()).toBe(asked)
})

test('a login counts at once, though the record of the user never comes', async () => {
  const goods = 'pages/subPages/goods/index/index'
  const { answer, arrive, tap, see, logIn } = await openApp(`${goods}?goods_id=1`)
  await tap('立即购买')
  await arrive(LOGIN)
  await answer('user.index/detail', { code: 3 })
  await logIn(member)
  await arrive(goods)
  await tap('立即购买')
  await see('购买数量')
})

test('whoever logs in on the way finds nothing of the one before, and he himself everything as it was', async () => {
  const paid = Math.round(Date.now() / 1000) - 60
  const lines = [lineOf(shop.goods[0], undefined, 1, '1')]
  const [code] = [createCode()]
  shop.orders.unshift(createOrder({ user_id: member.user_id, express_type: 3, paid, lines, codes: [code] }))
  const other = createUser({ mobile: '13900001111', password: '123456', nickName: '周明' })
  shop.users.push(other)
  const [{ id, bus_id }] = shop.businesses[0].store
  const place = encodeURIComponent(`bus_id=${bus_id}&store_id=${id}`)
  const page = 'pages/subPages/order/selfcancel/index'
  const road = await openApp(`${page}?scene=${place}`, { user: member })
  const box = road.page.getByRole('checkbox', { name: code.code })
  const logInAs = async (mobile: string) => {
    await road.page.getByText(lines[0].goods_name).first().tap()
    await road.arrive('pages/subPages/goods/index/index')
    await road.see('立即购买')
    await road.answer('order/buyNow', { code: -1 })
    await road.tap('立即购买')
    await road.arrive(LOGIN)
    await road.mendConnection()
    await road.logIn({ mobile, password: '123456' })
    await road.see('提交订单')
    await road.back()
    await road.arrive('pages/subPages/goods/index/index')
    await road.back()
    await road.arrive(page)
  }
  await box.tap()
  await logInAs(member.mobile)
  expect(await box.getAttribute('aria-checked')).toBe('true')
  await logInAs(other.mobile)
  await road.miss(code.code)
  expect(await box.count()).toBe(0)
  expect(code.check_status).toBe(0)
})

test('a form outlives the login that has run out, and nobody else finds it', async () => {
  const other = createUser({ mobile: '13900002222', password: '123456' })
  shop.users.push(other)
  const form = 'pages/subPages/flow/checkout'
  const road = await openApp(`${form}?goods_id=1&goods_sku_id=1&goods_num=1&order_type=1`, { user: member })
  const note = road.page.getByPlaceholder('请输入留言信息给卖家')
  const submitAndLogIn = async (user: typeof member) => {
    await road.answer('balance.Balance/balance', { code: -1 })
    await road.tap('提交订单')
    await road.arrive(LOGIN)
    await road.mendConnection()
    await road.logIn(user)
    await road.arrive(form)
    await road.see('提交订单')
  }
  await road.page.getByRole('button', { name: '增加' }).tap()
  await road.see('44')
  await note.fill('少放辣')
  await submitAndLogIn(member)
  // The same button works again.
  await submitAndLogIn(member)
  await road.see('44')
  expect(await note.inputValue()).toBe('少放辣')
  await submitAndLogIn(other)
  expect(await note.inputValue()).toBe('')
  expect(await road.page.locator('.page-frame').count()).toBe(1)
})

test('what was refused comes by itself after the login, and the chosen tab stays', async () => {
  const notices = 'pages/mainPages/user/notice'
  const road = await openApp(notices, { user: member })
  await road.arrive(notices)
  await road.see(/签到奖励/)
  await road.answer('user.InMail/getList', { code: -1 })
  await road.tap('活动')
  await road.arrive(LOGIN)
  await road.mendConnection()
  await road.logIn(member)
  await road.see(/湖边市集/)
  await road.miss(/签到奖励/)
})

test('a checkout changes hands when somebody else logs in in another window', async () => {
  const other = createUser({ mobile: '13900003333', password: '123456', nickName: '周明' })
  shop.users.push(other)
  const form = 'pages/subPages/flow/checkout'
  const road = await openApp(`${form}?goods_id=1&goods_sku_id=1&goods_num=1&order_type=1`, { user: member })
  const note = road.page.getByPlaceholder('请输入留言信息给卖家')
  await note.fill('少放辣')
  const second = await road.page.context().newPage()
  await second.goto(`#/${LOGIN}`)
  await second.locator('input[name=mobile]').fill(other.mobile)
  await second.locator('input[name=password]').fill(other.password)
  await second.getByRole('button', { name: '登录', exact: true }).last().tap()
  await second.waitForURL((address) => !address.href.includes(LOGIN))
  await road.page.bringToFront()
  await expect.poll(() => road.page.locator('.page-frame').count()).toBe(1)
  expect(await note.inputValue()).toBe('')
  await road.tap('提交订单')
  await road.tap('确认支付')
  await road.tap('演练：支付成功')
  await road.arrive('pages/subPages/flow/success')
  expect(shop.orders[0].user_id).toBe(other.user_id)
})
