import { expect, test } from 'vitest'
import { qrCode } from '../sample/qrCodes.ts'
import { campaign, findItem, joinCampaign } from '../sample/records/freeBill.ts'
import { createUser } from '../sample/records/user.ts'
import { member, openApp, shop, type Road } from './browser.ts'
import { intercept } from './network.ts'

const HOME = 'pages/subPages/myfreeBill/index'
const GOODS = 'pages/subPages/goods/index/index'
const SUCCESS = 'pages/subPages/myfreeBill/miandiansuccess'

const friend = createUser({ nickName: '陈一一', mobile: '13900000008', balance: '100.00' })
shop.users.push(friend)

const order = async ({ page, tap, arrive }: Road) => {
  await arrive(GOODS)
  await tap('立即购买')
  await arrive('pages/subPages/flow/checkout')
  // What is free in the end can't be given back.
  await page.getByRole('checkbox', { name: '同意' }).tap()
  await tap('提交订单')
}

test('a friend buys once through a code, though the line breaks while he pays, and the money comes back', async () => {
  const road = await openApp('', { user: member })
  const { page, see, tap, arrive } = road
  await page.getByRole('button', { name: '关闭' }).tap()
  await tap('免单')
  await arrive(HOME)
  await tap('立即下单')
  await order(road)
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive(SUCCESS)
  await see('桂花拿铁两杯')
  await tap('返回首页')
  await arrive(HOME)
  await tap('我的免单')
  await see('本单为(住在运河边的阿哲)免单19.00元')
  await tap('去加速')
  await see('林小满:')
  const link = `${GOODS}?goods_id=181&free_id=801&referee_id=${member.user_id}`
  const code = page.getByAltText('下单码')
  expect(await code.getAttribute('src')).toBe(qrCode(`${new URL(page.url()).origin}/#/${link}`))
  await tap('我在想想')

  const other = await openApp(link, { user: friend })
  await other.see('还差2人免单成功')
  await order(other)
  await other.page.route(/order\/buyNow/, async (call) => {
    if (call.request().method() !== 'POST') return call.fallback()
    await call.fetch()
    await call.abort()
  })
  await other.page.locator('[value=balance]').tap()
  await other.tap('确认支付')
  await other.see('以免重复支付')
  await other.tap('确定')
  await other.tap('提交订单')
  await other.tap('去查看')
  await other.see('桂花拿铁两杯')
  expect(shop.orders.filter(({ user_id }) => user_id === friend.user_id)).toHaveLength(1)
  expect(friend.balance).toBe('62.00')

  await tap('我的免单')
  await see('已免单')
  await see('陈一一')
  expect(member.balance).toBe('287.50')
})

test('the map of a card shows all its merchants whatever their names, and leads to its purchase', async () => {
  const [store, other] = shop.businesses.find(({ id }) => id === 9)!.store
  store.name = 'A&B #1 100%'
  other.lng = String(Number(store.lng) + 0.1)
  const road = await openApp(HOME, { user: member })
  const { page, see, tap, arrive } = road
  const card = page.locator('article', { hasText: '游泳 20 次卡' })
  await card.getByRole('button', { name: '适用商家' }).tap()
  await see('A&B #1 100%')
  await page.getByRole('button', { name: '关闭' }).last().tap()
  const map = card.getByRole('button', { name: '商家地图' })
  await map.evaluate((button: HTMLElement) => [button.click(), button.click()])
  await arrive('pages/subPages/myfreeBill/indexmap')
  const markers = page.locator('.map-marker')
  await markers.first().waitFor()
  const places = await markers.evaluateAll((all) => all.map((one) => one.getBoundingClientRect().x))
  expect(places.length).toBeGreaterThan(1)
  expect(Math.max(...places)).toBeLessThan(390)
  await markers.first().tap()
  await arrive('pages/subPages/card/createOrder')
  await page.getByPlaceholder('请填写姓名').fill('林小满')
  await page.getByPlaceholder('请填写手机号码').fill('13800000000')
  await tap('确认支付：¥680.00')
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive(SUCCESS)
  await see('分享')
  const swimming = campaign(shop).entries.filter(({ item }) => item === findItem({ card_id: 21 }))
  expect(swimming.at(-1)).toMatchObject({ person: { nickName: '林小满' }, helped: { nickName: '糖糖妈妈' } })
  await tap('再来一单')
  await arrive('pages/subPages/card/createOrder')
})

test('a card that is shared from the own campaigns is sold as a free bill', async () => {
  const sharer = createUser({ nickName: '分享的人', mobile: '13900000009' })
  shop.users.push(sharer)
  joinCampaign(shop, sharer, { card_id: 11, price: 9900 })
  const hub = 'pages/subPages/drawlotter/drawlotterlist/drawlotterlist'
  const { page, tap, see } = await openApp(hub, { user: sharer })
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await tap('免单')
  await tap('邀请好友')
  await tap('分享给朋友')
  await see('链接已复制')
  const link = await page.evaluate(() => navigator.clipboard.readText())
  expect(link).toContain('card/createOrder?free_id=801&card_id=11&from=free')
})

test('quick taps ask once for the last choice; every item of the campaign shows once', async () => {
  const road = await openApp(HOME, { user: member })
  const { page, see, tap } = road
  await see('桂花拿铁两杯')
  const names = page.locator('article h3')
  await page.locator('article').last().scrollIntoViewIfNeeded()
  await see('没有更多了')
  const shown = await names.allTextContents()
  expect(shown).toHaveLength(campaign(shop).items.length)
  expect(new Set(shown).size).toBe(shown.length)

  const asked: string[] = []
  page.on('request', (request) => {
    const [, route] = /free\.Free\/(\w+)/.exec(decodeURIComponent(request.url())) ?? []
    if (route) asked.push(route)
  })
  await tap('好友免单')
  await tap('我的免单')
  await tap('分享列表')
  await see('已购买')
  await page.waitForTimeout(1500)
  await see('已购买')
  expect(asked).toEqual(['getShareList'])
})

test('the same is bought once more as soon as the app knows what it was', async () => {
  const road = await openApp(`${SUCCESS}?goods_id=181&free_id=801`, { user: member })
  const { page, see, tap, arrive } = road
  await see('桂花拿铁两杯')
  await intercept(page, /getToPromote/, (call) => call.abort())
  await page.reload()
  await tap('再来一单')
  await see('桂花拿铁两杯')
  await tap('再来一单')
  await arrive('pages/subPages/flow/checkout')
  expect(await road.url()).toMatch(
    /order_type=7&goods_id=181&goods_num=1&transport_type=10&bus_id=2.*&free_id=801/,
  )
  await see('38.00元')
})

test('a visitor finds his purchases after the login, and the code of one shows no code of another', async () => {
  const road = await openApp(HOME)
  const { page, tap, arrive, see } = road
  await see('桂花拿铁两杯')
  await tap('我的免单')
  await arrive('pages/mainPages/login/newlogin')
  await road.logIn(member)
  await arrive(HOME)
  await tap('我的免单')
  await see('暂无数据')
  await tap('免单商品')
  await tap('帮TA加速')
  const code = page.getByAltText('下单码')
  await code.waitFor()
  await tap('我在想想')
  await page.route(/freeGoodsQRCode/, (call) => call.abort())
  await page.getByText('帮TA加速').nth(1).tap()
  await see('糖糖妈妈:')
  await see('内容没有加载出来')
  expect(await code.count()).toBe(0)
})

test('own purchases can be looked at although the campaign came without its goods', async () => {
  const { page, tap, see } = await openApp('pages/mainPages/user/index', { user: member })
  await page.route(/getFree$/, async (call) => {
    const answer = await (await call.fetch()).json()
    delete answer.data.goods
    await call.fulfill({ json: answer })
  })
  await page.evaluate((url) => (location.hash = `/${url}`), HOME)
  await see('桂花拿铁两杯')
  await tap('我的免单')
  await see('分享列表')
})
