import { expect, test } from 'vitest'
import { sellForMonths } from '../sample/records/pastSales.ts'
import { createUser } from '../sample/records/user.ts'
import { merchantWallet } from '../sample/records/wallets.ts'
import { merchantApplications } from '../sample/themes/merchantApplications.ts'
import { memory as uploads } from '../sample/themes/uploads.ts'
import { member, openApp, shop } from './browser.ts'
import { intercept, loseAnswer, reword } from './network.ts'

const [, cafe] = shop.businesses
const CAFE = cafe.id
sellForMonths(shop, cafe, [{ user_id: member.user_id, store_id: cafe.store[0].id }])
const { cash } = merchantWallet(shop, CAFE)

test('the typed amount is withdrawn once, whatever happens on the way', async () => {
  const before = cash.withdrawals.length
  const left = (Number(cash.balance) - 100).toFixed(2)
  const route = `pages/subPages/withdraw/apply/withdraw?bus_id=${CAFE}`
  const { page, tap, see } = await openApp(route, { user: member })
  const lookElsewhere = async () => {
    const answer = page.waitForResponse(/balanceApplyLog/)
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await (await answer).finished()
  }
  await page.getByLabel('提现金额').fill('100')
  await lookElsewhere()
  await tap('提现')
  await see('当前提现金额')
  await lookElsewhere()
  // The back end does it, and its answer gets lost.
  await loseAnswer(page, /applyBalance/)
  const button = page.getByRole('button', { name: '确认提现' })
  await button.evaluate((one: HTMLElement) => (one.click(), one.click()))
  await see('暂时没有收到结果，可能已经提现成功')
  await tap('知道了')
  await see(`¥${left}`)
  await page.getByRole('tab', { name: '提现' }).tap()
  await see('100.00')
  expect(await page.getByLabel('提现金额').inputValue()).toBe('100')
  await tap('提现')
  await see('上一次没有收到结果，可能已经提现成功')
  await tap('知道了')
  expect(cash.withdrawals.slice(0, -before)).toMatchObject([{ money: '100.00' }])
})

test('the next amount is the one that is typed, whenever new figures come', async () => {
  const route = `pages/subPages/withdraw/apply/withdraw?bus_id=${CAFE}`
  const { page, tap, see } = await openApp(route, { user: member })
  const amount = page.getByLabel('提现金额')
  const withdraw = async () => {
    await tap('提现')
    await tap('确认提现')
    await see('申请提现成功')
    await amount.tap()
  }
  const button = page.getByRole('button', { name: '提现', exact: true, disabled: false })
  await amount.fill('100')
  await withdraw()
  await page.keyboard.type('200')
  await button.waitFor()
  expect(await amount.inputValue()).toBe('200')
  await withdraw()
  await button.waitFor()
  await page.keyboard.type('30')
  expect(await amount.inputValue()).toBe('30')
})

test('after a withdrawal without an answer nobody withdraws before the new amounts are here', async () => {
  const wallet = merchantWallet(shop, CAFE)
  const sum = Number(cash.balance) + Number(wallet.balance)
  const route = `pages/subPages/withdraw/store/store?bus_id=${CAFE}`
  const { page, tap, see, ...network } = await openApp(route, { user: member })
  await tap('提现至余额')
  await page.route(/applyWithdrawal/, async (call) => {
    await call.fetch()
    await network.cutConnection()
    await call.abort()
  })
  await tap('确定')
  await see('暂时没有收到结果，可能已经提现成功')
  await tap('知道了')
  await network.mendConnection()
  await tap('提现至余额')
  await see('上一次没有收到结果，可能已经提现成功')
  await tap('再次提交')
  await see('暂无可提现金额')
  await tap('确定')
  await tap('余额')
  await see(`¥${sum.toFixed(2)}`)
  expect(wallet.balance).toBe('0.00')
})

test('a wallet is emptied at the fee, and to the card, that its owner has seen', async () => {
  const changes = {
    setting: { money_type: 2, withdrawal_type: ['card'] },
    apply: { balance: '300.00', service_text: '平台不收取手续费' },
    bank: { bank_id: 2, bank_name: '杭州银行', bank_num: '6217********2608' },
  }
  const route = `pages/subPages/withdraw/store/store?bus_id=${CAFE}`
  const road = await openApp('', { user: member })
  const { page, tap, see } = road
  await page.route(/getWalletData/, async (call) => {
    const response = await call.fetch()
    const body = (await response.json()) as { data: object }
    await call.fulfill({ response, json: { ...body, data: { ...body.data, ...changes } } })
  })
  const WAITS = '申请已提交，请等待审核'
  let sent = 0
  await page.route(/applyWithdrawal/, async (call) => {
    sent += 1
    await call.fulfill({ json: { code: 1, msg: WAITS, data: null } })
  })
  const hearOfChange = async () => {
    await see('内容有变化，请核对后再提交')
    await tap('确定')
    expect(sent).toBe(0)
  }
  await page.goto(`/#/${route}`)
  await tap('提现至余额')
  changes.apply.service_text = '每笔收取 6% 手续费'
  await tap('确定')
  await see('手续费说明有变化，仍要提现吗？')
  await see('每笔收取 6% 手续费')
  await tap('取消')
  expect(sent).toBe(0)
  await tap('提现至余额')
  changes.apply.balance = '200.00'
  await tap('确定')
  await hearOfChange()
  // What comes in meanwhile goes along.
  await tap('提现至余额')
  changes.apply.balance = '210.00'
  await tap('确定')
  await see(WAITS)
  await tap('确定')

  sent = 0
  changes.setting.money_type = 1
  await page.reload()
  await tap('提现')
  await see('尾号2608 杭州银行')
  changes.bank.bank_num = '6217********7777'
  await tap('确认提现')
  await hearOfChange()
  await tap('提现')
  await see('尾号7777 杭州银行')
  const { bank } = changes
  changes.bank = { bank_id: -1, bank_name: '', bank_num: '0' }
  await tap('确认提现')
  await hearOfChange()
  await tap('提现')
  await see('暂无可用的银行卡')
  await tap('确认提现')
  await see('请选择提现方式')

  changes.bank = bank
  await page.reload()
  await tap('提现')
  await see('尾号7777 杭州银行')
  changes.setting.withdrawal_type = ['wechat']
  await tap('确认提现')
  await hearOfChange()

  changes.setting.withdrawal_type = ['card']
  await page.reload()
  await tap('提现')
  await see('尾号7777 杭州银行')
  // Each answer counts anew how often it is free: he is asked once, and not kept from his money.
  let left = 9
  const countDown = { get: () => `今日还有 ${--left} 次免手续费`, enumerable: true }
  Object.defineProperty(changes.apply, 'service_text', countDown)
  await tap('确认提现')
  await see('手续费说明有变化，仍要提现吗？')
  await tap('确定')
  await see(WAITS)
  expect(sent).toBe(1)
})

test('what lies on the balance can be reached after the operator has changed where withdrawals go', async () => {
  const { page, see, tap, miss, arrive, back } = await openApp('', { user: member })
  await reword(page, /getWalletData/, ({ setting, ...wallet }: { setting: object }) => ({
    ...wallet,
    setting: { ...setting, money_type: 1 },
  }))
  let now_balance = '36.00'
  await reword(page, /balanceApplyLog/, (balance: object) => ({ ...balance, now_balance }))
  await page.goto(`/#/pages/subPages/withdraw/store/store?bus_id=${CAFE}`)
  await tap('余额')
  await arrive('pages/subPages/withdraw/apply/withdraw')
  await see('¥36.00')
  now_balance = '0.00'
  await back()
  await miss(/^余额$/)
  await see(/^提现$/)
})

test('a newcomer applies over a bad line, and one application stands with its pictures and its salesman', async () => {
  const newcomer = createUser({ mobile: '13900001234', nickName: '何小禾' })
  shop.users.push(newcomer)
  const { page, tap, see } = await openApp('', { user: newcomer })
  await intercept(page, /salesman\.Salesman/i, (call) => call.abort())
  await page.goto('/#/pages/subPages/merchant/enter/enter?salesman_id=7')
  await page.getByPlaceholder('请输入商家名称').fill('小禾花店')
  await page.getByPlaceholder('请输入真实姓名').fill('何小禾')
  await page.getByPlaceholder('请输入详细地址').fill('文三路 90 号')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加图片' }).tap()
  const pictures = ['licence', 'shop'].map((name) => ({
    name: `${name}.png`,
    mimeType: 'image/png',
    buffer: Buffer.from(name),
  }))
  await (await chooser).setFiles(pictures)
  await tap('立即申请')
  await see('请同意商家入驻相关条款')
  await tap('确定')
  await tap('我已阅读并同意《商家入驻相关条款》')

  let sent = 0
  await page.route(/upload\/image/, (call) => (++sent === 2 ? call.abort() : call.continue()))
  await tap('立即申请')
  await tap('确定')
  await see('上传失败')
  await tap('确定')
  await tap('立即申请')
  await tap('确定')
  await see('提交成功')
  await page
    .locator('.popup-mask')
    .filter({ visible: true })
    .tap({ position: { x: 10, y: 10 } })
  await see('提交审核中...')
  expect(uploads(shop).files.map(({ bytes }) => bytes.toString())).toEqual(['licence', 'shop'])
  expect(merchantApplications(shop)).toMatchObject([
    { merchantName: '小禾花店', merchantMobile: '13900001234', image: '1,2', salesman_id: '7' },
  ])
})

test('an application whose answer gets lost is filed once, and its form shows what stands there', async () => {
  const florist = createUser({ mobile: '13900005678', nickName: '沈青' })
  shop.users.push(florist)
  const { page, tap, see } = await openApp('pages/subPages/merchant/enter/enter', { user: florist })
  await page.getByPlaceholder('请输入商家名称').fill('青禾花艺')
  await page.getByPlaceholder('请输入真实姓名').fill('沈青')
  await page.getByPlaceholder('请输入详细地址').fill('龙井路 1 号')
  await tap('我已阅读并同意《商家入驻相关条款》')
  await loseAnswer(page, /addBusinessLive/)
  await tap('立即申请')
  await tap('确定')
  await see('没有收到结果，页面已更新，请核对')
  await see('浙江省,杭州市')
  await see('提交审核中...')
  const filed = merchantApplications(shop).filter(({ user_id: id }) => id === florist.user_id)
  expect(filed).toHaveLength(1)
})
