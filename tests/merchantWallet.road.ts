import { expect, test } from 'vitest'
import { merchantWallet } from '../sample/records/merchantWallets.ts'
import { member, openApp, shop } from './browser.ts'

const CAFE = shop.businesses[1].id
const { cash } = merchantWallet(shop, CAFE)

test('the typed amount is withdrawn once, whatever happens on the way', async () => {
  const before = cash.withdrawals.length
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
  await page.route(/applyBalance/, async (call) => (await call.fetch(), call.abort()), { times: 1 })
  const button = page.getByRole('button', { name: '确认提现' })
  await button.evaluate((one: HTMLElement) => (one.click(), one.click()))
  await see('没有收到提现结果')
  await tap('确定')
  await see('¥1760.40')
  await page.getByRole('tab', { name: '提现' }).tap()
  await see('100.00')
  expect(cash.withdrawals.slice(0, -before)).toMatchObject([{ money: '100.00' }])
})

test('after a withdrawal without an answer nobody withdraws before the new amounts are here', async () => {
  const { balance } = cash
  const wallet = merchantWallet(shop, CAFE)
  const route = `pages/subPages/withdraw/store/store?bus_id=${CAFE}`
  const { page, tap, see, ...network } = await openApp(route, { user: member })
  await tap('提现至余额')
  await page.route(/applyWithdrawal/, async (call) => {
    await call.fetch()
    await network.cutConnection()
    await call.abort()
  })
  await tap('确定')
  await see('没有收到提现结果')
  await tap('确定')
  await network.mendConnection()
  await tap('提现至余额')
  await see('暂无可提现金额')
  await tap('确定')
  await tap('余额')
  await see(`¥${(Number(balance) + 1268.4).toFixed(2)}`)
  expect(wallet.balance).toBe('0.00')
})
