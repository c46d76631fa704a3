import { expect, test } from 'vitest'
import { lineOf } from '../sample/records/orderLines.ts'
import { createOrder, type Order } from '../sample/records/orders.ts'
import { createUser } from '../sample/records/user.ts'
import { backOffice } from '../sample/themes/backOffice.ts'
import { invitations } from '../sample/themes/clerks.ts'
import { member, openApp, shop, type Road } from './browser'

const DESK = 'pages/subPages/business'
const now = Math.round(Date.now() / 1000)

/** Somebody has bought coffee in the house that the member runs. */
const sell = (given: Partial<Order>) => {
  const listing = shop.goods.find(({ goods }) => goods.goods_id === 4)!
  const order = createOrder({
    user_id: member.user_id,
    lines: [lineOf(listing, undefined, 1)],
    pay_type: 'wechat',
    pay_price: '59.00',
    paid: now - 60,
    address: shop.addresses[0],
    buyer: { name: '沈一禾', phone: '13900000022' },
    ...given,
  })
  shop.orders.unshift(order)
  return order
}

test('a parcel leaves once, however often it is confirmed, and its buyer can follow it', async () => {
  const order = sell({ express_type: 1 })
  const list = `${DESK}/order?bus_id=2&store_id=-1&delivergoods=1&express_type=1&order_status=2`
  const road = await openApp(list, { user: member })
  const { page, tap, see, arrive } = road
  await tap('确认发货')
  await arrive(`${DESK}/sendOrder`)
  await tap('确认发货')
  await see('请选择物流公司！')
  await tap('确定')
  await tap('请选择物流公司')
  await tap('顺路快递')
  await page.getByPlaceholder('请填写').fill('SL20261223X')
  let sent = 0
  await page.route(/orderSend/, (call) => {
    sent += 1
    return call.fallback()
  })
  const confirm = page.getByRole('button', { name: '确认发货' }).and(page.locator(':not([inert] *)'))
  await confirm.evaluate((button: HTMLElement) => {
    const timer = setInterval(() => (button.isConnected ? button.click() : clearInterval(timer)), 50)
  })
  await see('发货成功')
  await arrive(`${DESK}/order`)
  expect([sent, order.shipped > 0]).toEqual([1, true])

  const buyer = await openApp(`pages/subPages/order/detail?order_id=${order.order_id}`, { user: member })
  await buyer.see('待收货')
  await buyer.see('物流单号:SL20261223X')
})

test('a parcel that left without an answer leaves once, and is not offered again', async () => {
  const order = sell({ express_type: 1 })
  const road = await openApp(`${DESK}/order?bus_id=2&store_id=-1&delivergoods=1`, { user: member })
  const { page, tap, see, arrive } = road
  const row = page.getByRole('article').filter({ hasText: order.order_no })
  await row.getByRole('button', { name: '确认发货' }).tap()
  await arrive(`${DESK}/sendOrder`)
  await tap('请选择物流公司')
  await tap('顺路快递')
  await page.getByPlaceholder('请填写').fill('SL20261224X')
  let sent = 0
  await page.route(/orderSend/, async (call) => {
    sent += 1
    await call.fetch()
    await call.abort()
  })
  await page.route(/order\/detail/, (call) => call.abort(), { times: 1 })
  await tap('确认发货')
  await see('没有收到结果，请稍后再核对')
  await tap('确认发货')
  await see('已更新，请核对')
  await see('该订单已发货 顺路快递 SL20261224X')
  await road.back()
  await arrive(`${DESK}/order`)
  await row.getByText('待收货').waitFor()
  expect([sent, await row.getByRole('button', { name: '确认发货' }).count()]).toEqual([1, 0])
})

const setLocked = ({ page }: Road, isLocked: boolean) =>
  page.evaluate(
    (state) => {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    },
    isLocked ? 'hidden' : 'visible',
  )

test('a clerk joins while the phone of the merchant is locked, and is stopped over a bad line', async () => {
  const guest = createUser({ mobile: '13900000041', nickName: '新来的小顾' })
  shop.users.push(guest)
  const road = await openApp(`${DESK}/index`, { user: member })
  const { page, tap, see, arrive } = road
  await tap('店员管理')
  await arrive(`${DESK}/employee/list`)
  await tap('添加店员')
  await page.getByAltText('邀请码').waitFor()
  await road.cutConnection()
  await setLocked(road, true)

  const [code] = invitations(shop).keys()
  const phone = await openApp(`${DESK}/employee/invite?scene=code%3D${code}`, { user: guest })
  await phone.see('邀请你成为他的店员')
  await phone.tap('接受邀请')
  await phone.see('等待管理员进行后续操作')

  await road.mendConnection()
  await setLocked(road, false)
  await arrive(`${DESK}/employee/edit`)
  await page.locator(`img[src="${guest.avatarUrl}"]`).waitFor()
  await page.getByPlaceholder('请填写店员姓名').fill('顾小满')
  await page.getByPlaceholder('请填写店员电话').fill(guest.mobile)
  await tap('保存')
  await see('请选择店员身份')
  await tap('确定')
  await tap('请选择店员身份')
  await tap('店员')
  await page.getByPlaceholder('请填写店员核销密码').fill('0123')
  await page.getByRole('switch').first().tap()
  await page.getByRole('switch').nth(1).tap()
  await tap('保存')
  await arrive(`${DESK}/employee/list`)
  const clerk = backOffice(shop).posts.at(-1)!
  expect(clerk).toMatchObject({ user_id: guest.user_id, status: 1, type: 0, password: '0123', power: [] })

  // The request arrives, but no answer comes back.
  await page.route(/index\/status/, async (call) => (await call.fetch(), call.abort()), { times: 1 })
  const row = page.getByRole('article').filter({ hasText: '顾小满' })
  await row.getByRole('button', { name: '停用' }).tap()
  await see('没有收到结果，页面已更新，请核对')
  await row.getByRole('button', { name: '启用' }).waitFor()
  expect(clerk.status).toBe(0)
  for (const [tapped, next] of [
    ['启用', '停用'],
    ['停用', '启用'],
  ]) {
    await row.getByRole('button', { name: tapped }).tap()
    await row.getByRole('button', { name: next }).waitFor()
  }
  expect(clerk.status).toBe(0)
})
