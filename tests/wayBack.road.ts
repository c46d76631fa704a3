/*
 * Walks away from a page, lets something change and comes back, to check that the page shows the
 * new state and that the way back leads where the user expects. The change is made either through
 * the app, as in a payment or a write-off, or directly in the shop's records, which stand for the
 * back end. Most tests then look at the same row, tab or button as before. Orders come from sell,
 * and writeOff takes a merchant from an order through the write-off and back to that order.
 */
import { expect, test } from 'vitest'
import { circleOf } from '../sample/records/dealers.ts'
import { lineOf } from '../sample/records/orderLines.ts'
import { createCode, createOrder, type Order } from '../sample/records/orders.ts'
import { createUser } from '../sample/records/user.ts'
import { invoices } from '../sample/themes/invoices.ts'
import { allRoutes, findPage, HOME } from '../src/config/pageTable.ts'
import { member, openApp, shop } from './browser.ts'

const OFFICE = 'pages/subPages/business'
const ORDER = 'pages/subPages/order/detail'
const LOGIN = 'pages/mainPages/login/newlogin'
const LATTE = shop.goods.find(({ goods }) => goods.goods_id === 3)!
/**
 * In seconds, as the order records hold their times, and taken once, so that times derived from it
 * keep their distance.
 */
const now = Math.round(Date.now() / 1000)

/**
 * Puts a paid order at the head of the shop's orders, with one code for each piece: a count of 2
 * gives two codes. Whatever is in more replaces the defaults, codes included. The order returned
 * is the very object in the shop, so a test can change it later and the back end has the change.
 */
const sell = (count: number, more: Partial<Order> = {}) => {
  const order = createOrder({
    user_id: member.user_id,
    express_type: 3,
    created: now,
    paid: now,
    pay_price: '18.00',
    lines: [lineOf(LATTE, undefined, count)],
    codes: Array.from({ length: count }, () => createCode()),
    buyer: { name: '林小满', phone: member.mobile },
    ...more,
  })
  shop.orders.unshift(order)
  return order
}

/** From an order that a merchant looks at. */
const writeOff = async ({ page, tap, see, arrive }: Awaited<ReturnType<typeof openApp>>) => {
  await arrive(ORDER)
  await tap('一键核销')
  await arrive('pages/mainPages/order/selfcancel')
  // Pages underneath stay in the document but are inert, so their checkboxes are left out. Only
  // the first one is ticked, which writes off a single code even if the order has more.
  await page.getByRole('checkbox').and(page.locator(':not([inert] *)')).first().tap()
  await tap('确认核销')
  await tap('确定')
  await see('核销成功')
  await arrive(ORDER)
}

test.each(['vip_detail', 'vip_detail2'])(
  '%s sells nobody a card that he has, though it was not read again after the payment',
  async (name) => {
    const user = createUser({ mobile: '13900000051', nickName: '阿芷', balance: '100.00' })
    shop.users.push(user)
    const route = `pages/subPages/member/active/${name}`
    const road = await openApp(route, { user })
    const { page, tap, see, arrive, back } = road
    const buy = name === 'vip_detail' ? '立即体验' : '立即购卡'
    await tap(buy)
    await page.locator('[value=balance]').tap()
    let isPaid = false
    // From the moment the purchase is sent, reads of the card rights are cut off. The page can
    // then know of the new card only from the payment itself, and that has to be enough to lead
    // the second tap to the card instead of to another payment.
    page.on('request', (request) => (isPaid ||= request.method() === 'POST' && /buyNow/.test(request.url())))
    await page.route(/TravelRights/, (call) => (isPaid ? call.abort() : call.continue()))
    await tap('确认支付')
    await arrive('pages/subPages/member/active/vip_info')
    await back()
    await arrive(route)
    await tap(buy)
    await arrive('pages/subPages/member/active/vip_info')
    // One card has taken 29.00 from 100.00. A second purchase would have left 42.00.
    expect(user.balance).toBe('71.00')
    // With the reads let through again, the page that is returned to no longer offers the card.
    // The two pages show this differently, hence the two checks.
    await page.unroute(/TravelRights/)
    await back()
    await arrive(route)
    if (name === 'vip_detail') await road.miss(/^立即体验\(/)
    else await see('查看权益')
  },
)

test('goods that a level asks for are bought, and the level that was looked at says so', async () => {
  const user = createUser({ mobile: '13900000052', nickName: '阿岚', balance: '2000.00', dealer_user: 1 })
  shop.users.push(user)
  circleOf(shop, user.user_id)
  const level = 'pages/subPages/dealer/index/level'
  const { page, tap, see, arrive, back } = await openApp(level, { user })
  await tap('金牌推广员')
  await see('购买以下商品')
  // A locator is looked up anew at each use, so after the return it reads the condition as the
  // page shows it then.
  const condition = page.getByText('购买以下商品').locator('..')
  await condition.getByText('未完成').waitFor()
  await page.locator('.conditions button, .card button').filter({ hasText: '¥' }).first().tap()
  await arrive('pages/subPages/goods/index/index')
  await tap('立即购买')
  await tap('提交订单')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await arrive('pages/subPages/flow/success')
  // Level, goods, checkout and success were opened in turn, yet two steps back reach the level:
  // one of the pages between has dropped out of the history.
  await back()
  await back()
  await arrive(level)
  await condition.getByText('已完成').waitFor()
  await page.getByRole('tab', { name: '金牌推广员', selected: true }).waitFor()
})

test('points that went on goods are gone from the mall', async () => {
  const { see, back, page, arrive } = await openApp('pages/subPages/integral/index', { user: member })
  await see(String(member.integral))
  await page
    .getByText(/积分 \+ /)
    .first()
    .tap()
  await arrive('pages/subPages/goods/index/index')
  // Taken off in the records without a purchase, so the app gets no hint of it. The lower number
  // can appear only if the mall reads the points again on the return.
  member.integral -= 7
  await back()
  await see(String(member.integral))
})

test('a merchant finds his order as he has left it: written off, its invoice issued', async () => {
  // The order below refers to this copy by its number 77, and both begin with status 0.
  invoices(shop).push({ ...invoices(shop)[0], invoice_id: 77, status: 0 })
  const order = sell(1, { invoice: [{ invoice_id: 77, status: 0 }] })
  const road = await openApp(`${OFFICE}/order?bus_id=2&store_id=-1`, { user: member })
  const { page, tap, back, arrive } = road
  await tap('核销')
  const row = page.getByRole('article').filter({ hasText: order.order_no })
  await row.getByText('待使用').waitFor()
  await row.tap()
  await writeOff(road)
  await back()
  await row.getByText('已完成').waitFor()
  await row.getByRole('button', { name: '上传发票' }).tap()
  await arrive('pages/subPages/order/invoice/invoiceView')
  // Issued in the records alone, without filling in the form. The button has to change from
  // uploading to changing the invoice once the list is read again.
  order.invoice = [{ invoice_id: 77, status: 1 }]
  await back()
  await row.getByRole('button', { name: '修改发票' }).waitFor()
  await page.getByRole('tab', { name: '核销', selected: true }).waitFor()
})

test('the records count a code that was written off from there, and stay where they were', async () => {
  const order = sell(2)
  for (let count = 0; count < 12; count += 1) {
    // Twelve records from 60 to 71 seconds ago stand before the one of this order, which is 1800
    // seconds old. That pushes it off the first page, so the return has to restore more than the
    // start of the list.
    const by = { user_id: member.user_id, store_id: shop.businesses[1].store[0].id }
    sell(1, { codes: [createCode({ check_status: 1, check_time: now - 60 - count, by })], received: now })
  }
  // The second code stays open, so it is the one that writeOff finds to tick.
  const [, second] = order.codes
  Object.assign(order.codes[0], {
    check_status: 1,
    check_time: now - 1800,
    by: { user_id: member.user_id, store_id: shop.businesses[1].store[0].id },
  })
  const road = await openApp(`${OFFICE}/check?type=3&store_id=0&bus_id=2`, { user: member })
  const { page, back, arrive } = road
  const row = page.getByRole('article').filter({ hasText: order.order_no })
  const count = async () => Number(/\d+/.exec(await page.getByText(/^核销共\d+次/).innerText())![0])
  const before = await count()
  // It stands on the second page.
  await page.getByRole('article').nth(9).scrollIntoViewIfNeeded()
  await row.scrollIntoViewIfNeeded()
  const scroller = page.locator(`[data-route="${OFFICE}/check"] .scroller`)
  // Measured after the last scrolling and right before the tap, since this is the place to return
  // to.
  const top = await scroller.evaluate((area) => area.scrollTop)
  await row.tap()
  await writeOff(road)
  await back()
  await arrive(`${OFFICE}/check`)
  // The new count is awaited first, so the position is compared after the list has been refreshed,
  // when a jump to the top would show.
  await expect.poll(count).toBe(before + 1)
  expect(await scroller.evaluate((area) => area.scrollTop)).toBe(top)
  expect(second.check_status).toBe(1)
})

test('a visitor who would rather not log in finds the goods that a friend has sent, by the arrow and by the key', async () => {
  const goods = 'pages/subPages/goods/index/index'
  const { page, tap, arrive, back, logIn } = await openApp(`${goods}?goods_id=1&referee_id=1001`)
  await tap('立即购买')
  await arrive(LOGIN)
  await back()
  await arrive(goods)
  await tap('立即购买')
  await arrive(LOGIN)
  // The goods page underneath can have an arrow with the same label, so the search is limited to
  // the login page.
  await page.locator(`[data-route="${LOGIN}"]`).getByLabel('返回', { exact: true }).tap()
  await arrive(goods)
  await tap('立即购买')
  await arrive(LOGIN)
  await logIn(member)
  await arrive(goods)
  // After the login the next step back must lead home, past the login page that has done its work.
  await back()
  await arrive(HOME)
})

test('a visitor whose tap has led to a page that needs a login goes back to where he has tapped', async () => {
  const festival = 'pages/subPages/makingFestival/index'
  const { page, arrive, back } = await openApp(`${festival}?theme_festival_id=31`)
  const arrow = () => page.locator(`[data-route="${LOGIN}"]`).getByLabel('返回', { exact: true }).tap()
  // The tap opens a page that asks for the login by itself. Were that page left in the history,
  // leaving the login would land on it and ask again, so both ways out have to skip it.
  for (const leave of [arrow, back]) {
    await page.getByRole('button', { name: /立即购买/ }).tap()
    await arrive(LOGIN)
    await leave()
    await arrive(festival)
  }
})

test('a list that needs a login asks again only when the visitor does', async () => {
  const list = 'pages/subPages/myfreeBill/index'
  const { tap, arrive, back } = await openApp(list)
  await tap('我的免单')
  await arrive(LOGIN)
  // Coming back must not start the request that leads to the login again, or the visitor could
  // never leave it. Only the tap on reloading may do so.
  await back()
  await arrive(list)
  await tap('重新加载')
  await arrive(LOGIN)
})

test('after a reload the arrow of a goods page leads to the page before', async () => {
  const list = 'pages/subPages/dealer/index/goods'
  const goods = 'pages/subPages/goods/index/index'
  const { page, arrive, see } = await openApp(list, { user: member })
  await page.getByText('去购买').or(page.getByText('分享赚')).first().tap()
  await arrive(goods)
  // The reload drops whatever the app held in memory, so the arrow has to find the earlier page by
  // something that outlives it.
  await page.reload()
  await see('立即购买')
  await page.locator(`[data-route="${goods}"]`).getByLabel('返回', { exact: true }).tap()
  await arrive(list)
})

test('a travel card whose payment has not arrived yet is not paid again on another page', async () => {
  const user = createUser({ mobile: '13900000053', nickName: '阿荷' })
  shop.users.push(user)
  const road = await openApp('pages/subPages/member/active/vip_detail2', { user })
  const { page, tap, see, arrive } = road
  // The check of the order gives no result, so the payment stays unconfirmed although it was made.
  await road.answer('user.order/selfCheckOrder', { code: 1, data: null })
  await tap('立即购卡')
  await page.locator('[value=wechat]').tap()
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/member/active/vip_info')
  // A change of the hash opens the other page without loading the app anew, so the two pages share
  // what it remembers of the payment.
  await page.evaluate(() => (location.hash = '#/pages/subPages/member/active/vip_detail'))
  await arrive('pages/subPages/member/active/vip_detail')
  await tap('立即体验')
  await see('支付确认中')
})

test.each([
  ['that the operator names as a tab', true],
  ['that he does not name', false],
])('a page without a title bar %s shows his bar or an arrow', async (_, isNamed) => {
  const road = await openApp(HOME, { user: member })
  const routes = allRoutes().filter((route) => route !== HOME && findPage(route)?.custom)
  const tab = { name: 'home', text: '首页', linkurl: HOME, order: 1, iconPath: {}, iconactivePath: {} }
  // Home has the bar in both cases. The other pages are on the list only in the first, and in the
  // second they need an arrow.
  const checkList = [HOME, ...(isNamed ? routes : [])].map((path) => ({ path }))
  const menu = { style: {}, data: { home: tab } }
  await road.answer('diy.Diy/getNavigationMenu', { code: 1, data: [{ checkList, menu }] })
  // The app had started before the menu was set, so it has to read it again.
  await road.page.reload()
  await road.page.locator('.tab-bar button').waitFor()
  const marks = road.page.locator('.tab-bar, [aria-label="返回"]')
  for (const route of routes) {
    await road.page.evaluate((hash) => (location.hash = hash), `#/${route}`)
    const top = road.page.locator(`[data-route="${route}"]:not([inert])`)
    await top.waitFor()
    await top.locator('.page-loading').waitFor({ state: 'hidden' })
    const isMarked = () => top.locator(marks).filter({ visible: true }).count()
    // The route is given as the message, so a failure names the page that has no way out.
    await expect.poll(isMarked, { message: route, timeout: 5000 }).toBeGreaterThan(0)
  }
  // Most of these pages are opened without the options that they need, and may fail.
  road.errors.length = 0
})
