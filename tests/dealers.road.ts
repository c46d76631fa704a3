import { expect, test } from 'vitest'
import { DAY } from '../sample/clock.ts'
import { circleOf } from '../sample/records/dealers.ts'
import { createUser } from '../sample/records/user.ts'
import { dealerWallet } from '../sample/records/wallets.ts'
import { programme } from '../sample/themes/dealer.ts'
import { dealerApplications } from '../sample/themes/dealerApplications.ts'
import { member, openApp, shop } from './browser.ts'
import { intercept, loseAnswer, reword } from './network.ts'

const HOME = 'pages/mainPages/user/index'
const CENTRE = 'pages/subPages/dealer/index/index'
const APPLY = 'pages/subPages/dealer/apply/apply'

test('the fee of an application is paid once although its answer gets lost, and the approved one sees his team', async () => {
  const { page, tap, see, arrive, back } = await openApp(HOME, { user: member })
  const before = Number(member.balance)
  await tap('推广中心')
  await see('您还不是推广员')
  await tap('确定')
  await arrive(APPLY)
  // Refused again, the centre lets people out.
  await back()
  await arrive(CENTRE)
  await tap('确定')
  await arrive(HOME)
  await tap('推广中心')
  await tap('确定')
  await arrive(APPLY)

  const submit = page.getByRole('button', { name: '付费申请（￥9.90）' })
  await submit.tap()
  await see('打算怎么推广不能为空')
  await tap('确定')
  await tap('微信群')
  await submit.evaluate((one: HTMLElement) => (one.click(), one.click()))
  await page.locator('[value=balance]').tap()
  await loseAnswer(page, /dealer\.Apply\/submit/)
  await tap('确认支付')
  await see('上一次支付已经成功')
  await tap('确定')
  await page.getByRole('button', { name: '等待审核' }).tap()
  await see('等待审核')
  const { all } = dealerApplications(shop)
  expect(all).toHaveLength(1)
  expect((before - Number(member.balance)).toFixed(2)).toBe('9.90')

  all[0].at -= DAY
  await back()
  await arrive(CENTRE)
  await see('可提现金额(元)')
  await tap('查看更多')
  await see('分享赚')
  await back()
  await tap('一级团队')
  await arrive('pages/subPages/dealer/team/team')
  await see('全部人员')
  await tap('看普通用户')
  await tap('运河边的老陈')
  await see('推荐绑定时间')
})

test('a fee that the operator has changed is paid as it is now', async () => {
  const applicant = createUser({ nickName: '新来的', mobile: '13800000077', balance: '50.00' })
  shop.users.push(applicant)
  const { page, tap, see } = await openApp(APPLY, { user: applicant })
  const submit = (fee: string) => page.getByRole('button', { name: `付费申请（￥${fee}）` }).tap()
  await tap('微信群')
  shop.setting.apply_pay_price = '19.90'
  await submit('9.90')
  await page.locator('[value=balance]').tap()
  // Nobody pays the old fee because the new one could not be read.
  await intercept(page, /setting\/index/, (call) => call.abort())
  await tap('确认支付')
  await see('暂时连不上服务')
  await tap('确认支付')
  await see('金额有变化')
  await tap('确定')
  await submit('19.90')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await see('等待审核')
  expect(applicant.balance).toBe('30.10')
  shop.setting.apply_pay_price = '9.90'
})

test('whoever applies free of charge is a distributor at once, where nobody looks at applications', async () => {
  const newcomer = createUser({ mobile: '13900000021', password: 'secret1', nickName: '阿遥' })
  shop.users.push(newcomer)
  shop.setting.become = 1
  const rules = dealerApplications(shop)
  rules.isOpenToAll = true
  const before = rules.all.length
  const { page, tap, see, arrive, back } = await openApp(HOME, { user: newcomer })
  await tap('推广中心')
  await tap('确定')
  await arrive(APPLY)
  await tap('朋友圈')
  const submit = page.getByRole('button', { name: '申请成为推广员' })
  await submit.evaluate((one: HTMLElement) => (one.click(), one.click()))
  await arrive(CENTRE)
  await see('可提现金额(元)')
  // The way back that follows an application belongs to the page that has made room.
  await page.waitForTimeout(1800)
  await arrive(CENTRE)
  expect(rules.all).toHaveLength(before + 1)
  await back()
  await arrive(HOME)
})

test('whoever waits for an answer to his application is not refused once more on the way back', async () => {
  const newcomer = createUser({ mobile: '13900000024', password: 'secret1', nickName: '阿远' })
  shop.users.push(newcomer)
  shop.setting.become = 1
  dealerApplications(shop).isOpenToAll = false
  const { page, tap, see, arrive } = await openApp(HOME, { user: newcomer })
  await tap('推广中心')
  await tap('确定')
  await tap('朋友圈')
  await tap('申请成为推广员')
  await see('申请成功')
  await arrive(HOME)
  await page.waitForTimeout(300)
  expect(await page.getByText('您还不是推广员').count()).toBe(0)
})

test('a new distributor is shown the account to follow, and finds his centre behind it', async () => {
  const newcomer = createUser({ mobile: '13900000022', password: 'secret1', nickName: '小禾' })
  shop.users.push(newcomer)
  shop.setting.become = 1
  dealerApplications(shop).isOpenToAll = true
  dealerApplications(shop).followsAccount = 1
  const { page, tap, see, arrive, back } = await openApp(APPLY, { user: newcomer })
  await tap('线下门店')
  await tap('申请成为推广员')
  await arrive('pages/subPages/dealer/apply/attention')
  await see('只差最后一步，即可成为推广员')
  await page.getByAltText('公众号二维码').first().waitFor()
  await back()
  await arrive(CENTRE)
})

test('customers are counted and searched for, and one tab never shows the rows of another', async () => {
  member.dealer_user = 1
  programme(shop).team_diy = '2'
  programme(shop).is_move_protect = 1
  const road = await openApp(CENTRE, { user: member })
  const { page, tap, see, miss, arrive } = road
  await see('销售')
  await miss('客户')
  programme(shop).is_move_protect = 0
  await tap('点击刷新!')
  await see('刷新成功')
  await tap('客户')
  await arrive('pages/subPages/dealer/team/team')
  await see('已绑定')
  await page.getByPlaceholder('请输入用户昵称').fill('猫')
  await page.keyboard.press('Enter')
  await see('梧桐树下的猫')
  await miss('小鹿')

  await page.goto('#/pages/subPages/dealer/order/order')
  await see('已结算(元)')
  await see('未结算')
  await road.slowDown(600)
  await tap('未结算订单')
  await tap('已结算订单')
  await road.mendConnection()
  await see(/^已结算$/)
  await page.waitForTimeout(700)
  await miss(/^未结算$/)
})

test('the conditions are those of the level that was tapped last, and nothing goes on turning', async () => {
  member.dealer_user = 1
  const { page, tap, see } = await openApp('pages/subPages/dealer/index/level', { user: member })
  const turning = page.getByRole('status', { name: '加载中' })
  await see('10%')
  await turning.waitFor({ state: 'detached' })
  const older = page.waitForResponse(/leave_id=1/)
  await page.route(/leave_id=1/, (call) => setTimeout(() => void call.continue(), 800))
  await tap('铜牌推广员')
  await tap('金牌推广员')
  await see('购买以下商品')
  await (await older).finished()
  await page.waitForTimeout(100)
  await see('购买以下商品')
  expect(await turning.count()).toBe(0)
})

test('whoever buys certain goods is a distributor, without earnings yet; the friend who sent the link has some', async () => {
  const newcomer = createUser({ mobile: '13900000023', nickName: '小麦', balance: '500.00' })
  shop.users.push(newcomer)
  member.dealer_user = 1
  dealerApplications(shop).condition = 3
  dealerApplications(shop).followsAccount = 0
  const before = Number(dealerWallet(shop, member.user_id).frozen)
  const road = await openApp(`${APPLY}?referee_id=${member.user_id}`, { user: newcomer })
  const { page, tap, see, arrive, back } = road
  await arrive('pages/subPages/dealer/index/subgoods')
  await page.locator('article').filter({ hasText: '东坡肉' }).getByRole('button', { name: '购买' }).tap()
  await tap('立即购买')
  await tap('提交订单')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await arrive('pages/subPages/flow/success')
  await back()
  await arrive('pages/subPages/goods/index/index')
  await back()
  await arrive(CENTRE)
  await see('可提现金额(元)')
  expect(circleOf(shop, newcomer.user_id)).toEqual({ team: [], commissions: [] })
  expect(dealerWallet(shop, member.user_id).frozen).toBe((before + 16.8).toFixed(2))
})

test('whoever buys a membership to become a distributor hears that he is one, and finds his centre', async () => {
  const newcomer = createUser({ mobile: '13900000025', nickName: '阿满', balance: '100.00' })
  shop.users.push(newcomer)
  shop.setting.become = 1
  dealerApplications(shop).condition = 4
  const { page, tap, see, arrive } = await openApp(APPLY, { user: newcomer })
  await arrive('pages/subPages/member/memberpay/memberpay')
  await tap('立即支付')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await arrive(CENTRE)
  await see('您已成为推广员')
  dealerApplications(shop).condition = 0
})

test.each([
  ['a membership', 4, 10, '等待审核'],
  ['goods', 3, 0, '申请成为推广员'],
])(
  'whoever had to buy %s first, and has, goes on with his application',
  async (what, asked, status, text) => {
    const newcomer = createUser({ mobile: `139000000${26 + asked}`, nickName: '阿满', balance: '500.00' })
    shop.users.push(newcomer)
    shop.setting.become = 1
    dealerApplications(shop).condition = asked
    const { page, tap, see, arrive, back } = await openApp(HOME, { user: newcomer })
    // The operator looks at everybody himself.
    await reword(page, /is_distributor/, (state: object) => ({
      ...state,
      apply_status: newcomer.dealer_user ? status : asked,
    }))
    await tap('推广中心')
    await tap('确定')
    if (what === 'goods') {
      await page.locator('article').filter({ hasText: '东坡肉' }).getByRole('button', { name: '购买' }).tap()
      await tap('立即购买')
      await tap('提交订单')
    } else await tap('立即支付')
    await page.locator('[value=balance]').tap()
    await tap('确认支付')
    if (what === 'goods') {
      await arrive('pages/subPages/flow/success')
      await back()
      await arrive('pages/subPages/goods/index/index')
      await back()
    }
    await arrive(APPLY)
    await see(text)
    dealerApplications(shop).condition = 0
  },
)
