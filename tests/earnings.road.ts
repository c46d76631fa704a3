import { expect, onTestFinished, test } from 'vitest'
import { now } from '../sample/clock.ts'
import { dealerWallet, freeBillWallet } from '../sample/records/wallets.ts'
import { changeBalance, ledger, rechargePlans } from '../sample/records/purse.ts'
import { applyAs, findSalesman, note, sales } from '../sample/records/salesmen.ts'
import { createUser } from '../sample/records/user.ts'
import { withdrawals } from '../sample/themes/withdrawals.ts'
import { member, openApp, shop, type Road } from './browser.ts'
import { comeBack, intercept, loseAnswer, reword } from './network.ts'

test('a distributor whose first application gets no answer withdraws once', async () => {
  const { balance, withdrawals: taken } = dealerWallet(shop, member.user_id)
  taken.push({ money: (Number(balance) - 500).toFixed(2), status: 3, at: 0, updated: 0 })
  const road = await openApp('pages/subPages/withdraw/list/list', { user: member })
  const { page, tap, see, arrive, back } = road
  await tap('提现')
  await arrive('pages/subPages/withdraw/apply/apply')
  await page.locator('[value="30"]').tap()
  const submit = page.getByRole('button', { name: '提交审核' })
  await page.getByLabel('提现金额').fill('5')
  await submit.tap()
  await see('请检查输入金额是否小于最少提现金额10.00元')
  await tap('确定')
  await page.getByLabel('提现金额').fill('200')
  await page.getByPlaceholder('请输入姓名').fill('林小满')
  await page.getByPlaceholder('请输入银行卡号').fill('6217001540012382608')
  if (!member.real_idcard) {
    await tap('请输入身份证')
    for (const key of '33010619900101000X') await page.locator('.van-key', { hasText: key }).first().tap()
    await tap('完成')
  }
  // The back end files it, and its answer gets lost.
  await loseAnswer(page, /applyCashWithdrawal/)
  await submit.evaluate((one: HTMLElement) => (one.click(), one.click()))
  await see('暂时没有收到结果，可能已经提现成功')
  await tap('知道了')
  await see('可提现(元):300.00')
  expect(await page.getByLabel('提现金额').inputValue()).toBe('200')
  await submit.tap()
  await see('上一次没有收到结果，可能已经提现成功')
  await tap('知道了')
  // The same money, on the way from the free bills.
  await page.evaluate(() => (location.hash = '#/pages/subPages/withdraw/apply/apply?type=free'))
  await see('全部')
  await page.getByLabel('提现金额').last().fill('200')
  await tap('提交审核')
  await see('上一次没有收到结果，可能已经提现成功')
  await tap('知道了')
  expect(withdrawals(shop).applications).toMatchObject([{ money: '200.00', pay_type: 30 }])
  await back()
  await arrive('pages/subPages/withdraw/apply/apply')
  await back()
  await arrive('pages/subPages/withdraw/list/list')
  await see('300.00')
  await tap('提现')
  await page.getByLabel('提现金额').fill('50')
  await submit.tap()
  await tap('再次提交')
  await arrive('pages/subPages/withdraw/apply/applysuces')
  await tap('完成')
  await see('250.00')
  expect(withdrawals(shop).applications).toHaveLength(2)
})

test('an ID number that is cut short is asked about when it is typed, and can be completed', async () => {
  const { real_idcard: before } = member
  onTestFinished(() => void (member.real_idcard = before))
  member.real_idcard = '3301061990'
  const { page, tap, see, arrive } = await openApp('pages/subPages/withdraw/apply/apply', { user: member })
  await page.locator('[value="30"]').tap()
  await page.getByLabel('提现金额').fill('10')
  await page.getByPlaceholder('请输入姓名').fill('林小满')
  await page.getByPlaceholder('请输入银行卡号').fill('6217001540012382608')
  const complete = async (before: string, keys: string) => {
    await tap(before)
    for (const key of keys) await page.locator('.van-key', { hasText: key }).first().tap()
    await tap('完成')
    await tap('提交审核')
  }
  await complete('3301061990', '010')
  await see('号码不足18位，仍要提交吗？')
  await tap('取消')
  await complete('3301061990010', '1000X')
  await arrive('pages/subPages/withdraw/apply/applysuces')
  expect(withdrawals(shop).applications.map(({ money }) => money)).toContain('10.00')
})

test('below what free bills have earned, a merchant finds what he took out of it, not his commissions', async () => {
  const [bank_card, bank_card_id, alipay_account] = ['', '', '']
  const account = { bank_card, bank_card_id, alipay_account, pay_type: 10, apply_status: 10 }
  const applied = { ...account, user_id: member.user_id, commission: '0.00', at: now() }
  withdrawals(shop).applications.unshift(
    { ...applied, id: 91, money: '31.00' },
    { ...applied, id: 92, money: '57.00', bus_id: 2 },
  )
  const { see, miss } = await openApp('pages/subPages/withdraw/apply/apply?type=free&bus_id=2', {
    user: member,
  })
  await see('¥57.00')
  await miss('¥31.00')
})

test('a merchant who has taken out what his free bills have earned comes back to it', async () => {
  freeBillWallet(shop, 2).withdrawals.push({ money: '-50.00', status: 3, at: 0, updated: 0 })
  const road = await openApp('', { user: member })
  const { page, see, miss, tap, arrive, back } = road
  await reword(page, /getBusinessDealerMoneyInfo/, (data: object) => ({ ...data, withdrawals: '' }))
  const home = await road.url()
  await page.evaluate(() => (location.hash = '#/pages/subPages/withdraw/business/index?bus_id=2'))
  await see('累计收益：0.00元')
  await tap('提现')
  await page.getByLabel('提现金额').fill('20')
  await tap('提交审核')
  await arrive('pages/subPages/withdraw/apply/applysuces')
  await tap('完成')
  await see('累计收益：0.00元')
  await back()
  await miss('累计收益')
  expect(await road.url()).toBe(home)
})

test('an empty balance is filled up on the way to the checkout, and only once', async () => {
  const { balance } = member
  changeBalance(shop, member, -Math.round(Number(balance) * 100), '买菜')
  const movements = () =>
    ledger(shop)
      .filter(({ purse }) => purse === 'balance')
      .map(({ change }) => change)
  const older = movements()
  const road = await openApp(
    'pages/subPages/flow/checkout?goods_id=1&goods_sku_id=1&goods_num=1&order_type=1',
    { user: member },
  )
  const { page, tap, see, arrive } = road
  await page.getByRole('button', { name: '增加' }).tap()
  await see('44.00元')
  await tap('提交订单')
  await page.locator('[value=balance]').tap()
  await see('是否前往充值页面进行充值？')
  await road.slowDown(1500)
  await tap('确定')
  await arrive('pages/subPages/balance/recharge')
  const field = page.getByPlaceholder('请输入金额')
  await field.tap()
  await field.fill('80')
  await road.mendConnection()
  await tap('立即支付')
  await tap('确认支付')
  await tap('演练：取消支付')
  await tap('立即支付')
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/flow/checkout')
  await see('44.00元')
  await tap('提交订单')
  await tap('确认支付')
  await arrive('pages/subPages/flow/success')
  expect(movements()).toEqual([-4400, 8000, ...older])
  expect(member.balance).toBe('36.00')
})

test('a plan that brings less than it did is not bought unseen', async () => {
  const { page, tap, see, miss } = await openApp('pages/subPages/balance/recharge', { user: member })
  await page.getByRole('radio', { name: '230' }).tap()
  await tap('立即支付')
  rechargePlans[1].money = '5.00'
  await tap('确认支付')
  await see('订单内容或金额有变化，请核对后再支付')
  await tap('确定')
  await see('205')
  await miss('230')
  // He had picked another one.
  await see('原来所选的已不能选择，请重新选择')
  await page.getByRole('radio', { name: '205' }).tap()
  await tap('立即支付')
  await tap('确认支付')
  await see('演练：取消支付')
  await tap('演练：取消支付')
  rechargePlans.reverse()
  await tap('立即支付')
  const paid = page.waitForRequest(/balance\.Balance\/recharge/)
  await tap('确认支付')
  expect((await paid).postData()).toContain('pay_price=200')
  rechargePlans.reverse()
})

test('whoever recharges before he has proved his name reads that it has worked, and pays nothing more meanwhile', async () => {
  shop.wantsRealNames = true
  const { real_name } = member
  member.real_name = ''
  onTestFinished(() => {
    shop.wantsRealNames = false
    member.real_name = real_name
  })
  const road = await openApp('pages/subPages/balance/recharge', { user: member })
  const { page, tap, see, miss } = road
  await tap('立即支付')
  await tap('确认支付')
  await see('演练：支付成功')
  await road.slowDown(3000)
  await tap('演练：支付成功')
  await see('充值成功!')
  await miss('充值成功!')
  const button = (await page.getByRole('button', { name: '立即支付' }).boundingBox())!
  await page.touchscreen.tap(button.x + 9, button.y + 9)
  await see('充值已成功')
  await miss('确认支付')
})

test('a double tap takes one amount from the balance', async () => {
  const before = Number(member.balance)
  const { page, see } = await openApp('pages/subPages/balance/withdrawal', { user: member })
  await page.getByLabel('提现金额').fill('10')
  const button = page.getByRole('button', { name: '提现', exact: true })
  await button.evaluate((one: HTMLElement) => (one.click(), one.click()))
  await see((before - 10).toFixed(2))
  // To be sure.
  await button.tap()
  await see('最低提现额度为1元')
  expect(Number(member.balance)).toBe(before - 10)
})

test('whoever goes back before his withdrawal is answered sees it below, and is asked before the next one', async () => {
  const road = await openApp('pages/subPages/balance/detail', { user: member })
  const { page, see, tap, arrive, back } = road
  const withdraw = async () => {
    await tap('提现')
    await arrive('pages/subPages/balance/withdrawal')
    await page.getByLabel('提现金额').fill('5')
    await page.getByRole('button', { name: '提现', exact: true }).last().tap()
  }
  let answer = () => {}
  const isRead = new Promise<void>((resolve) => (answer = resolve))
  const request = new Promise<void>((resolve) => {
    intercept(page, /Balance\/withdraw/, async (call) => {
      const response = await call.fetch()
      resolve()
      await isRead
      await call.fulfill({ response })
    })
  })
  await withdraw()
  await request
  await back()
  await see('-5.00')
  const answered = page.waitForResponse(/Balance\/withdraw/)
  answer()
  await (await answered).finished()
  await withdraw()
  await see('上一次提交已经成功')
  const before = Number(member.balance)
  await tap('再次提交')
  await see((before - 5).toFixed(2))
})

test('a salesman applies, and takes out no more than he has earned, to his bank card', async () => {
  sales(shop).methods = ['bank_card']
  const road = await openApp('pages/subPages/salesman/apply', { user: member })
  const { page, tap, see, arrive } = road
  await page.getByPlaceholder('请填写真实姓名').fill('林小满')
  await page.getByPlaceholder('请填写联系电话').fill('13800000000')
  await tap('省市区县、乡镇等')
  await tap('确定')
  await page.getByPlaceholder('请输入详细地址').fill('文三路 90 号')
  await tap('立即提交')
  await see('等待审核')
  const own = sales(shop).people.find(({ user_id }) => user_id === member.user_id)!
  own.status = 2
  note(own, { at: now(), change: 8000, content: '商家成交返利' })
  await page.reload()
  await tap('已同意')
  await tap('我要提现')
  await arrive('pages/subPages/salesman/withdrawal')
  const takeOut = async (amount: string) => {
    await page.getByLabel('提现金额').fill(amount)
    await tap('提现')
    await tap('确认')
  }
  await takeOut('80.01')
  await see('最高提现额度为80.00元')
  await takeOut('30')
  await see('50.00')
  await tap('提现')
  await tap('确认')
  await see('最低提现额度为10元')
  expect(own.movements[0]).toMatchObject({ content: '提现至银行卡', after: 5000 })
})

const earner = createUser({ mobile: '13900002468', balance: '500.00' })
shop.users.push(earner)
applyAs(shop, earner, { detail_address: '文三路 90 号' })
const salesman = findSalesman(shop, earner)!
salesman.status = 2
note(salesman, { at: now(), change: 50_000, content: '商家成交返利' })
dealerWallet(shop, earner.user_id).withdrawals.push({ money: '-500.00', status: 3, at: 0, updated: 0 })

const takeOut = async ({ page }: Road, button: string) => {
  await page.getByLabel('提现金额').fill('100')
  await page.getByRole('button', { name: button, exact: true }).tap()
}

const FEE_BELOW = '服务费¥6.00，服务费率6%'

/** No withdrawal names the fee: only its page does. */
const PAGES: [route: string, terms: RegExp, fee: string, act: (road: Road) => Promise<unknown>][] = [
  [
    'pages/subPages/balance/withdrawal',
    /balance\.Balance\/balance(?!\w)/,
    FEE_BELOW,
    (road) => takeOut(road, '提现'),
  ],
  [
    'pages/subPages/salesman/withdrawal',
    /salesmanSetting/,
    FEE_BELOW,
    (road) => takeOut(road, '提现').then(() => road.tap('确认')),
  ],
  [
    'pages/subPages/withdraw/apply/apply',
    /getSetInfo/,
    '提现手续费为6%',
    (road) => takeOut(road, '提交审核'),
  ],
]

test.each(PAGES)('%s: nobody pays a fee that he has not seen', async (route, terms, told, act) => {
  const road = await openApp(route, { user: earner })
  const { page, see, tap, cutConnection, mendConnection } = road
  const sent: string[] = []
  page.on('request', (request) => {
    if (/\/withdraw(?!\w)|applyCashWithdrawal/.test(request.url())) sent.push(request.url())
  })
  await page.getByLabel('提现金额').waitFor()
  await cutConnection()
  await act(road)
  await see('暂时连不上服务')
  await mendConnection()

  let fee = '6'
  await page.route(terms, async (call) => {
    const response = await call.fetch()
    const rate = /("(withdrawal_sale|tx_min_rate|commission)":)"0.60"/
    await call.fulfill({ response, body: (await response.text()).replace(rate, `$1"${fee}"`) })
  })
  await act(road)
  await see('内容有变化，请核对后再提交')
  await tap('确定')
  expect(sent).toEqual([])
  const question = page.getByRole('button', { name: '手续费说明' })
  if (await question.count()) await question.tap()
  await see(told)
  if (await question.count()) await tap('我知道了')

  // Written in another way it is the same fee, and new earnings change nothing of what was typed.
  fee = '6.00'
  changeBalance(shop, earner, 1000, '退款')
  note(salesman, { at: now(), change: 1000, content: '商家成交返利' })
  await act(road)
  await expect.poll(() => sent.length).toBe(1)
})

test('nothing goes to the bank card of a salesman who saw WeChat marked, which has closed since', async () => {
  sales(shop).methods = ['wechat', 'bank_card']
  const { page, see, miss, tap } = await openApp('pages/subPages/salesman/withdrawal', { user: earner })
  await page.getByLabel('提现金额').fill('20')
  await tap('提现')
  await see('微信')
  sales(shop).methods = ['bank_card']
  await comeBack(page)
  await miss('微信')
  await tap('确认')
  await see('请选择提现方式')
  await tap('银行卡')
  await tap('确认')
  await see('提现申请已提交，请等待审核')
  expect(salesman.movements[0]).toMatchObject({ change: -2000, content: '提现至银行卡' })
})
