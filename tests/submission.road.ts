import { expect, test } from 'vitest'
import { member, openApp, shop } from './browser'
import { intercept } from './network.ts'

const CHECKOUT = 'pages/subPages/flow/checkout'

test.each(['arrive after the price', 'got lost'])(
  'questions that %s are asked before anything is ordered',
  async (trouble) => {
    const { page, tap, see, miss, cutConnection } = await openApp('', { user: member })
    const value = [{ field_type: '1', name: '桌号', required: 1, default: '' }]
    let isLost = trouble === 'got lost'
    await page.route(/goodsFormDetail/, async (call) => {
      if (isLost) return call.abort().then(() => (isLost = false))
      await new Promise((resolve) => setTimeout(resolve, 1500))
      await call.fulfill({ body: JSON.stringify({ code: 1, data: { form_id: 3, value } }) })
    })
    await page.goto(`/#/${CHECKOUT}?goods_id=1&goods_sku_id=1&order_type=1&transport_type=10&bus_id=1`)
    await tap('提交订单')
    await see('桌号不能为空')
    await tap('确定')
    await page.getByRole('textbox').last().fill('12')
    await cutConnection()
    await tap('提交订单')
    await see('暂时连不上服务，请稍后再试')
    await miss('确认支付')
  },
)

test('a known person adds the ID number that a ticket asks for', async () => {
  shop.holders[0].credit_no = ''
  const query = 'goods_id=10&order_type=1&transport_type=90&bus_id=4'
  const road = await openApp(`${CHECKOUT}?${query}`, { user: member })
  const { page, see, tap } = road
  await tap('请选择日期')
  await page.locator('.days button:not(.is-out)').first().tap()
  await tap('确认')
  await tap('提交订单')
  await see('请先填写票务用户信息(1/1)的身份证号')
  await tap('确定')
  await page.getByText('身份证号').last().fill('330106199503120022')
  await road.cutConnection()
  await tap('确认修改')
  await see('暂时连不上服务，请稍后再试')
  await road.mendConnection()
  await tap('确认修改')
  await see('修改成功')
  await tap('提交订单')
  await see('确认支付')
})

test('a number to recharge survives a look at another app; a failed payment leads to its order', async () => {
  const query = 'goods_id=19&order_type=1&transport_type=70&bus_id=10'
  const road = await openApp(`${CHECKOUT}?${query}`, { user: member })
  const { page, see, tap } = road
  await page.getByPlaceholder('请输入要充值的手机号').fill('13900000009')
  const preview = page.waitForResponse(/order\/buyNow/)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await (await preview).finished()
  await tap('提交订单')
  const sent = page.waitForRequest((request) => request.method() === 'POST' && /buyNow/.test(request.url()))
  await tap('确认支付')
  expect(new URLSearchParams((await sent).postData() ?? '').get('yqd_template')).toBe('13900000009')
  await tap('演练：支付失败')
  await see('支付失败')
  await road.back()
  await road.arrive('pages/mainPages/order/index')
  await see('待付款')
})

test('an order whose payment timed out behind the back end is not sent again unasked', async () => {
  const query = 'goods_id=4&order_type=1&transport_type=20&is_express=1&bus_id=2'
  const { page, see, tap } = await openApp(`${CHECKOUT}?${query}`, { user: member })
  let posts = 0
  await page.route(/order\/buyNow/, (call) => {
    if (call.request().method() === 'GET') return call.continue()
    posts += 1
    return call.fulfill({ body: JSON.stringify({ code: 0, msg: 'cURL error 28: timeout' }) })
  })
  await tap('提交订单')
  await tap('确认支付')
  await tap('确定')
  await tap('提交订单')
  await see('上一次没有收到结果')
  expect(posts).toBe(1)
})

test('an order that is still on its way can not be sent again', async () => {
  const query = 'goods_id=4&order_type=1&transport_type=20&is_express=1&bus_id=2'
  const { page, see, tap } = await openApp(`${CHECKOUT}?${query}`, { user: member })
  let posts = 0
  await page.route(/order\/buyNow/, async (call) => {
    if (call.request().method() === 'GET') return call.continue()
    posts += 1
    await new Promise((resolve) => setTimeout(resolve, 2000))
    await call.abort()
  })
  await tap('提交订单')
  await tap('确认支付')
  // A look at another app asks for the price again, and its answer lifts the mask.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.waitForTimeout(500)
  await page.getByRole('button', { name: '提交订单' }).evaluate((button: HTMLElement) => button.click())
  await see(/没有收到支付结果/)
  await tap('确定')
  expect(await page.getByRole('dialog').filter({ visible: true, hasText: '支付方式' }).count()).toBe(0)
  expect(posts).toBe(1)
})

test('a withdrawal leaves with the sum that stands there, however slowly its terms are read', async () => {
  const road = await openApp('pages/subPages/balance/withdrawal', { user: member })
  const { page, tap, see, arrive, back } = road
  const sum = page.getByPlaceholder('0', { exact: true })
  const submit = page.getByRole('button', { name: '提现', exact: true })
  const isHeld = () =>
    submit.tap({ trial: true, timeout: 500 }).then(
      () => false,
      () => true,
    )
  const posts: string[] = []
  page.on('request', (request) => {
    if (/Balance\/withdraw\b/.test(request.url())) posts.push(request.url())
  })
  const slowDown = () =>
    intercept(page, /Balance\/balance|Balance%2Fbalance/, async (call) => {
      await new Promise((resolve) => setTimeout(resolve, 2000))
      await call.continue().catch(() => undefined)
    })
  await sum.fill('20')
  await slowDown()
  const first = page.waitForResponse(/user.index\/detail/)
  await submit.tap()
  await first
  expect(await isHeld()).toBe(true)
  await back()
  await see('已取消，没有提交')
  await arrive('pages/subPages/balance/withdrawal')
  expect(posts).toEqual([])
  await slowDown()
  await submit.tap()
  await page.getByRole('button', { name: '返回' }).tap()
  await see('刚才提交的内容没有发出')
  await tap('确定')
  expect(posts).toEqual([])
})
