import { expect, test } from 'vitest'
import { now } from '../sample/clock.ts'
import { activityCards, sellCard } from '../sample/records/activityCards.ts'
import { appointments } from '../sample/records/appointments.ts'
import { createCommunityOrder } from '../sample/records/communityOrders.ts'
import { FRIENDS } from '../sample/records/friends.ts'
import { appointLeader } from '../sample/records/leaderDesk.ts'
import { lotteries, ticketFor } from '../sample/records/lotteries.ts'
import { sellForMonths } from '../sample/records/pastSales.ts'
import { prizes } from '../sample/records/prizes.ts'
import { createUser } from '../sample/records/user.ts'
import { dealerApplications } from '../sample/themes/dealerApplications.ts'
import { favourites } from '../sample/themes/partner.ts'
import { member, openApp, shop, type Road } from './browser.ts'
import { intercept, loseAnswer } from './network.ts'

const LOGIN = 'pages/mainPages/login/newlogin'
const REFUSAL = { code: 0, msg: '系统繁忙，请稍后再来', data: null }

const [, cafe] = shop.businesses
const { reg_id } = appointLeader(shop, member, '文三新村', '文三路 199 号')
sellForMonths(shop, cafe, [{ user_id: member.user_id, store_id: cafe.store[0].id }])

/** The login has run out when `act` sends something; the same person comes back. */
const logInAfter = async (road: Road, route: string, act: () => Promise<unknown>) => {
  await road.answer(route, { code: -1 })
  await act()
  await road.arrive(LOGIN)
  await road.mendConnection()
  await road.logIn(member)
}

test('money leaves by the chosen way, also with the next try after a refusal', async () => {
  const road = await openApp(`pages/subPages/withdraw/apply/withdraw?bus_id=${cafe.id}`, { user: member })
  const card = road.page.getByRole('radio', { name: '银行卡' })
  await road.tap('提现')
  await card.tap()
  await road.answer('merchant.Wallet/applyBalance', REFUSAL)
  await road.tap('确认提现')
  await road.tap('确定')
  await road.mendConnection()
  await road.tap('提现')
  expect(await card.isChecked()).toBe(true)
})

test('a new application goes out under the name that was typed, and the old rejection is told once', async () => {
  const newcomer = createUser({ mobile: '13900000061', nickName: '阿远' })
  shop.users.push(newcomer)
  shop.setting.become = 1
  const { all } = dealerApplications(shop)
  all.unshift({ user_id: newcomer.user_id, name: '旧名字', status: 30, reason: '姓名不符', at: now() })
  const road = await openApp('pages/subPages/dealer/apply/apply', { user: newcomer })
  await road.see('驳回原因:姓名不符')
  await road.tap('确定')
  await road.page.getByPlaceholder('请输入真实姓名').fill('林小满')
  await road.tap('朋友圈')
  await road.answer('user.dealer.Apply/submit', REFUSAL)
  await road.tap('申请成为推广员')
  await road.see(REFUSAL.msg)
  await road.tap('确定')
  await road.mendConnection()
  await road.miss('驳回原因')
  await road.tap('申请成为推广员')
  await expect.poll(() => all[0].name).toBe('林小满')
})

test('a salesman’s application stays as it was typed when its record comes late', async () => {
  const road = await openApp('', { user: member })
  await road.answer('salesman.Salesman/getApply', REFUSAL)
  await road.page.goto('/#/pages/subPages/salesman/apply')
  await road.tap('确定')
  const name = road.page.getByPlaceholder('请填写真实姓名')
  await name.fill('林小满')
  await road.mendConnection()
  const record = road.page.waitForResponse(/getApply/)
  await road.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await (await record).finished()
  await expect.poll(() => name.isEnabled()).toBe(true)
  expect(await name.inputValue()).toBe('林小满')
})

test.each([
  ['refused', (road: Road) => road.answer('clock.Clock/editUserClockRemind', REFUSAL)],
  ['cut off', (road: Road) => road.cutConnection()],
])('a reminder whose change is %s shows what is stored', async (_, trouble) => {
  const road = await openApp('pages/subPages/clock/settings', { user: member })
  const morning = road.page.getByRole('switch', { name: '早起提醒' })
  await morning.waitFor()
  await road.miss('加载中')
  await trouble(road)
  await morning.tap()
  await road.see(/系统繁忙|暂时连不上服务/)
  await expect.poll(() => morning.getAttribute('aria-checked')).toBe('false')
})

test('whoever logs in again on the way gives his like, and gives back his card', async () => {
  const contest = `pages/subPages/fabulous/index?praise_id=1&referee_id=${FRIENDS[0].user_id}`
  const road = await openApp(contest, { user: member })
  await logInAfter(road, 'praise.Praise/praise', () => road.tap('帮TA一下'))
  await road.tap('帮TA一下')
  await road.see('点赞成功')

  const { cards, kinds } = activityCards(shop)
  sellCard(cards, kinds[0], member.user_id)
  await road.page.goto('/#/pages/subPages/activeCard/orderList')
  await logInAfter(road, 'activityCard/refundApply', () => road.tap('退款'))
  await road.tap('退款')
  await road.see('退款申请已提交')
})

test('the form of a lottery does not come back over the code of whoever has joined', async () => {
  const ticket = ticketFor(member)
  lotteries(shop)
    .find(({ id }) => id === 32)!
    .draws[0].tickets.push(ticket)
  const road = await openApp('pages/subPages/drawlotter/index/index?luck_id=32')
  await road.tap('开始抽奖')
  await road.page.getByPlaceholder('领奖时核对').fill('林小满')
  await road.tap('确认提交')
  await road.arrive(LOGIN)
  await road.logIn(member)
  await road.see(ticket.code)
  await road.miss('确认提交')
})

test('goods that are ticked for a buyer stay so through a login', async () => {
  const goods = [[3001, 1]] as [number, number][]
  const buyer = { name: member.nickName, phone: member.mobile }
  const order = { user_id: member.user_id, leader: reg_id, paid: now() - 100, shipped: now(), buyer, goods }
  shop.orders.unshift(createCommunityOrder(shop, order))
  const route = `pages/subPages/cgp/selectgoods/selectgoods?user_id=${member.user_id}&order_id=`
  const road = await openApp(route, { user: member })
  const tile = road.page.getByRole('checkbox', { name: '临海蜜橘' })
  await tile.tap()
  await logInAfter(road, 'cgp.Reg/confirmZt', () => road.tap('确定提货'))
  await road.see('共1件商品')
  await road.page.waitForTimeout(500)
  expect(await tile.getAttribute('aria-checked')).toBe('true')
})

test('what is ticked in the cart stays so through a login', async () => {
  shop.cart.push({ user_id: member.user_id, goods_id: '1', goods_sku_id: '', count: 1 })
  const road = await openApp('pages/subPages/flow/index', { user: member })
  await road.tap('编辑')
  await road.tickCart()
  await logInAfter(road, 'cart/delete', async () => {
    await road.tap('删除')
    await road.tap('确定')
  })
  await road.tap('删除')
  await road.tap('确定')
  await expect.poll(() => shop.cart.length).toBe(0)
})

test('a visitor who chooses a membership card finds it chosen after his login', async () => {
  const road = await openApp('pages/subPages/member/memberpay/memberpay')
  await road.tap('拾光会员 年卡')
  await road.page.getByRole('button', { name: '立即绑定' }).last().tap()
  await road.arrive(LOGIN)
  await road.logIn(member)
  await road.tap('立即续费')
  await road.see('支付方式¥88.00')
})

test('a visitor pays after his login for what he has typed and counted', async () => {
  const road = await openApp('pages/subPages/balance/recharge')
  await road.page.getByPlaceholder('请输入金额').fill('55')
  await road.tap('立即支付')
  await road.tap('确认支付')
  await road.arrive(LOGIN)
  await road.logIn(member)
  await road.tap('立即支付')
  await road.see('支付方式¥55')

  const visitor = await openApp('pages/subPages/activeCard/goodCardDetail?id=403')
  await visitor.page.locator('.stepper button').last().tap()
  await visitor.tap('立即购买')
  await visitor.arrive(LOGIN)
  await visitor.logIn(member)
  await visitor.see('立即购买')
  // The page as it was before the login is just leaving.
  expect(await visitor.page.locator('.stepper').last().textContent()).toContain('2')
})

test('the ticket of a link is written off after a login that another page has put off', async () => {
  const [prize] = prizes(shop)
  const road = await openApp('', { user: member })
  let refuse = () => {}
  const late = new Promise<void>((resolve) => (refuse = resolve))
  const answer = { json: { code: -1, msg: '', data: null } }
  await road.page.route(/prizeWriteOff/, (call) => late.then(() => call.fulfill(answer)))
  await road.page.goto(`/#/pages/subPages/business/index?bus_id=2&assist_help_id=${prize.id}`)
  await road.see('当前店铺')
  await road.tap('切换商家')
  await road.arrive('pages/subPages/business/change')
  refuse()
  await road.page.waitForTimeout(500)
  await road.back()
  await road.arrive(LOGIN)
  await road.page.unroute(/prizeWriteOff/)
  await road.logIn(member)
  await road.see(`核销成功：${prize.name}`)
})

test('the amount that was typed last is what is paid, before the plans came and after one was tapped', async () => {
  const road = await openApp('', { user: member })
  await road.slowDown(1500)
  await road.page.goto('/#/pages/subPages/balance/recharge')
  await road.page.getByPlaceholder('请输入金额').focus()
  await road.page.keyboard.type('55')
  await road.mendConnection()
  await road.tap('立即支付')
  await road.see('支付方式¥55')
  await road.back()
  const field = road.page.getByPlaceholder('请输入金额')
  // Whoever enters the field finds all of it marked: he goes on behind it.
  await field.press('End')
  // As on an iPhone, where the field keeps the keyboard.
  await road.page.getByRole('radio', { name: '230' }).evaluate((plan: HTMLElement) => plan.click())
  await field.press('5')
  await road.tap('立即支付')
  await road.see('支付方式¥555')
})

test('a favourite whose answer got lost is not taken back by the next tap', async () => {
  member.dealer_user = 1
  favourites(shop).delete(member.user_id)
  const road = await openApp('pages/subPages/partner/source', { user: member })
  const star = road.page.getByRole('button', { name: '收藏' }).first()
  await star.waitFor()
  await loseAnswer(road.page, /userCollection/)
  await intercept(road.page, /dealer\.Goods\/getList/, (call) => call.abort())
  await star.tap()
  await road.page.waitForTimeout(1000)
  await star.tap()
  await expect.poll(() => star.getAttribute('aria-pressed')).toBe('true')
  expect(favourites(shop).get(member.user_id)?.size).toBe(1)
})

test('the switch for recommendations tells why it stays as it was', async () => {
  const road = await openApp('pages/mainPages/user/setting', { user: member })
  const choice = road.page.getByRole('switch')
  const before = await choice.getAttribute('aria-checked')
  await road.cutConnection()
  await choice.tap()
  await road.see(/没有收到结果|暂时连不上服务/)
  expect(await choice.getAttribute('aria-checked')).toBe(before)
})

test('goods that were removed from the cart leave it, though the answer got lost', async () => {
  shop.cart.push({ user_id: member.user_id, goods_id: '5', goods_sku_id: '', count: 1 })
  const road = await openApp('pages/subPages/flow/index', { user: member })
  await road.tap('编辑')
  await road.page.getByRole('checkbox', { name: /龙井/ }).tap()
  await loseAnswer(road.page, /cart\/delete/)
  await road.tap('删除')
  await road.tap('确定')
  await road.see('亲，购物车还没有商品哦')
})

test('the reason for refusing an appointment far down in the list outlives a refusal', async () => {
  const all = appointments(shop)
  const more = Array.from({ length: 25 }, (_, place) => ({ ...all[0], apply_id: 700 + place }))
  const last = { ...all[0], apply_id: 799, nickName: '何小禾' }
  all.push(...more, last)
  const road = await openApp(`pages/subPages/business/appointment?bus_id=${cafe.id}`, { user: member })
  const card = road.page.locator('article', { hasText: last.nickName })
  const scrollDown = async () => {
    await road.page
      .locator('.scroller')
      .last()
      .evaluate((list) => list.scrollTo(0, 1e5))
    return card.count()
  }
  await expect.poll(scrollDown).toBe(1)
  await card.getByText('拒绝', { exact: true }).tap()
  await road.page.getByPlaceholder('请输入拒绝理由…').fill('当天包场')
  await road.answer('merchant.Index/editReserveApply', REFUSAL)
  await road.tap('确认拒绝')
  await road.see(REFUSAL.msg)
  await road.tap('确定')
  await road.mendConnection()
  await road.tap('确认拒绝')
  await expect.poll(() => last.refuse_cause).toBe('当天包场')
})
