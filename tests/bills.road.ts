import { expect, test } from 'vitest'
import { now } from '../sample/clock.ts'
import { couponsOf, createUserCoupon, stateOf } from '../sample/records/coupons.ts'
import { memory } from '../sample/themes/bills.ts'
import { member, openApp, shop } from './browser'
import { sleep } from './network'

test('a bill is paid at its own price, not at the one before', async () => {
  const road = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  const { page, see, tap, miss } = road
  const amount = page.getByPlaceholder('请输入支付金额')
  await amount.fill('10')
  await see('10.00')
  await road.cutConnection()
  await amount.fill('100')
  await tap('立即买单')
  await see('暂时连不上服务')
  await miss('支付方式')
  await road.mendConnection()
  await amount.fill('200')
  await see('200.00')
  await tap('立即买单')
  await see('支付方式¥200.00')
  await page.locator('[value=balance]').tap()
  const before = Number(member.balance)
  await tap('确认支付')
  await see('买单成功')
  expect(Number(member.balance)).toBe(before - 200)
  expect(await amount.inputValue()).toBe('')
})

test('a line that is cut as he comes back from another app holds no payment up, and a slow one only a while', async () => {
  const road = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  const { page, see, tap } = road
  const lookAway = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  const amount = page.getByPlaceholder('请输入支付金额')
  await amount.fill('20')
  await see('20.00')
  await road.slowDown(1000)
  await amount.fill('30')
  // What was typed last has no price yet, and what is asked for is asked for once more.
  await page.getByRole('button', { name: '立即买单' }).tap()
  await page.locator('.holding').waitFor()
  await lookAway()
  await see('支付方式¥30.00')

  await road.cutConnection()
  await lookAway()
  await page.waitForTimeout(300)
  await road.mendConnection()
  await page.locator('[value=balance]').tap()
  const before = Number(member.balance)
  await tap('确认支付')
  await see('买单成功')
  expect(Number(member.balance)).toBe(before - 30)
  member.balance = String(before)
})

test('nothing is paid where nothing is typed, though the line was cut as he came back from another app', async () => {
  const { page, see, cutConnection, mendConnection } = await openApp('pages/subPages/payOnline/index?id=1', {
    user: member,
  })
  await see('立即买单')
  await cutConnection()
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.waitForTimeout(700)
  await mendConnection()
  expect(await page.getByRole('button', { name: '立即买单' }).isDisabled()).toBe(true)
})

test('an amount that is typed on while the payment opens is not paid unseen', async () => {
  const road = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  const { page, see, tap } = road
  const amount = page.getByPlaceholder('请输入支付金额')
  await amount.fill('10')
  await see('10.00')
  await road.slowDown(500)
  await tap('立即买单')
  await amount.fill('20')
  await see('请核对后再支付')
  await tap('确定')
  await road.mendConnection()
  await see('20.00')
  const before = Number(member.balance)
  await tap('立即买单')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await see('买单成功')
  expect(Number(member.balance)).toBe(before - 20)
  member.balance = String(before)
})

test('a bill whose answer is lost is not paid a second time without a question', async () => {
  const road = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  const { page, see, tap, miss } = road
  await see('立即买单')
  // The first price does not arrive: the button asks for it again.
  await road.cutConnection()
  await page.getByPlaceholder('请输入支付金额').fill('50')
  await page.getByRole('button', { name: '立即买单' }).tap()
  await see('暂时连不上服务')
  // After the last digit the page asks by itself as well, and that gets lost, too.
  await page.waitForTimeout(700)
  await road.mendConnection()
  await tap('立即买单')
  await see('支付方式¥50.00')
  await page.locator('[value=balance]').tap()
  const before = Number(member.balance)
  await page.route(/PayOnline\/pay$/, async (call) => {
    await call.fetch()
    await new Promise((resolve) => setTimeout(resolve, 500))
    await call.abort()
  })
  await tap('确认支付')
  // Nobody leaves before the end is known.
  await see('正在处理...')
  await road.back()
  await see('以免重复支付')
  await tap('确定')
  await tap('立即买单')
  await see('上一次没有收到结果')
  await miss('支付方式')
  await tap('去查看')
  await road.arrive('pages/subPages/balance/detail')
  await see('-50.00')
  expect(Number(member.balance)).toBe(before - 50)
})

test('a regular customer who closes the app after each bill is not asked about the one before', async () => {
  const road = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  const { page, see, tap } = road
  // Its answer says nothing of counter bills.
  await road.answer('user.order/selfCheckOrder', { code: 0, msg: '订单不存在' })
  const begin = async (amount: string) => {
    await page.getByPlaceholder('请输入支付金额').fill(amount)
    await see(`${amount}.00`)
    await tap('立即买单')
  }
  await begin('28')
  await tap('确认支付')
  await tap('演练：支付成功')
  await see('买单成功')
  await page.reload()
  await begin('28')
  await see('上一次支付已经成功')
  await page.reload()
  await see('立即买单')
  await sleep(page, 120)
  await begin('18')
  await see('支付方式¥18.00')
})

test('cinema tickets: no payment for an order that did not load, no second call for one that is paid', async () => {
  member.balance = '100.00'
  const road = await openApp('', { user: member })
  const { page, see, tap, miss } = road
  await see('整点秒杀')
  await road.cutConnection()
  await page.evaluate(() => (location.hash = '#/pages/mangopay/mangopay?order_number=M7'))
  await see('内容没有加载出来')
  await miss('应付')
  await road.mendConnection()
  await tap('重新加载')
  await tap('立即支付')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await see('已付款')
  expect(memory(shop).paidFilms).toContain('M7')
  expect(member.balance).toBe('20.20')
})

test('a coupon that was spent while the bill lay under another page takes nothing off any more', async () => {
  const { page, see, tap, arrive, back } = await openApp('pages/subPages/payOnline/index?id=1', {
    user: member,
  })
  await page.getByPlaceholder('请输入支付金额').fill('100')
  await see('100.00')
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('dialog').getByText('满减券').tap()
  await see('85.00')
  await tap('查看商家')
  await arrive('pages/subPages/store/list')
  couponsOf(shop, member).find(({ coupon_type: type }) => type === 10)!.spent = now()
  await back()
  await see('100.00')
})

test('a coupon that covers the bill pays it, and one that the bill is too small for stays with its owner', async () => {
  const [covering, large] = [
    createUserCoupon(member, { name: '到店立减', reduce_price: '50.00' }),
    createUserCoupon(member, {
      name: '满 60 减 20',
      reduce_price: '20.00',
      rule: 0,
      rule_min_money: '60.00',
    }),
  ]
  shop.userCoupons.unshift(covering, large)
  const { page, see, tap } = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  const choose = async (name: string) => {
    await page.getByRole('button', { name: /优惠券/ }).tap()
    await page.getByRole('dialog').getByText(name).tap()
  }
  await page.getByPlaceholder('请输入支付金额').fill('30')
  await choose('满 60 减 20')
  await see('未满60元')
  await see('30.00')
  await choose('到店立减')
  await see('0.00')
  const before = member.balance
  await tap('立即买单')
  await see('买单成功')
  expect([member.balance, stateOf(shop, covering), stateOf(shop, large)]).toEqual([before, 'used', 'usable'])
})

test('a coupon whose minimum the whole bill reaches counts, and one that takes nothing off is not spent', async () => {
  const large = { name: '满 60 减 20', reduce_price: '20.00', rule: 0, rule_min_money: '60.00' }
  const tenth = { name: '到店九折', coupon_type: 20, discount: '9', reduce_price: '0.00' }
  const own = [large, tenth].map((given) => createUserCoupon(member, given))
  shop.userCoupons.unshift(...own)
  member.balance = '100.00'
  const { page, see, tap } = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  const type = async (amount: string, drinks: string) => {
    await page.getByPlaceholder('请输入支付金额').fill(amount)
    await page.getByPlaceholder('询问服务员后输入').fill(drinks)
  }
  const choose = async (name: string) => {
    await page.getByRole('button', { name: /优惠券/ }).tap()
    await page.getByRole('dialog').getByText(name).first().tap()
  }
  await type('70', '40')
  await choose(large.name)
  await see('50.00')
  await type('30', '30')
  await choose(tenth.name)
  await see(tenth.name)
  await tap('立即买单')
  await see('本单不抵扣，已为您保留')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await see('买单成功')
  expect([member.balance, ...own.map((coupon) => stateOf(shop, coupon))]).toEqual([
    '70.00',
    'usable',
    'usable',
  ])
})

test('a coupon takes its part off a bill that points could pay alone', async () => {
  const coupon = createUserCoupon(member, { name: '到店立减 15', reduce_price: '15.00' })
  shop.userCoupons.unshift(coupon)
  const { page, tap, see } = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  await page.route(/calculatedAmount/, (call) => {
    const bill = new URLSearchParams(call.request().postData() ?? '')
    const price = bill.get('coupon_id') ? '85.00' : '100.00'
    const payment_amount = bill.get('use_integral') === '1' ? '0.00' : price
    return call.fulfill({ json: { code: 1, data: { payment_amount, integral_deduct: '100.00' } } })
  })
  await page.getByPlaceholder('请输入支付金额').fill('100')
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('dialog').getByText(coupon.name).tap()
  await see('85.00')
  await page.getByRole('switch', { name: '积分抵扣' }).tap()
  await see('¥0.00')
  const paid = page.waitForRequest(/PayOnline\/pay(&|$)/)
  await tap('立即买单')
  expect(new URLSearchParams((await paid).postData() ?? '').get('coupon_id')).toBe(
    String(coupon.user_coupon_id),
  )
})

test('a coupon that the back end doesn’t take for a bill stops nobody', async () => {
  const coupon = createUserCoupon(member, { name: '酒水除外', reduce_price: '15.00' })
  shop.userCoupons.unshift(coupon)
  const { page, tap, see } = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  await page.route(/calculatedAmount/, (call) => {
    const isRefused = new URLSearchParams(call.request().postData() ?? '').has('coupon_id')
    const data = { payment_amount: '100.00' }
    return call.fulfill({ json: isRefused ? { code: 0, msg: '未达到使用门槛' } : { code: 1, data } })
  })
  await page.getByPlaceholder('请输入支付金额').fill('100')
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('dialog').getByText(coupon.name).tap()
  await see('未达到使用门槛')
  const paid = page.waitForRequest(/PayOnline\/pay(&|$)/)
  await tap('立即买单')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  expect(new URLSearchParams((await paid).postData() ?? '').get('coupon_id')).toBeNull()
})

test('whoever has chosen a coupon hears at his tap that the server is down', async () => {
  const coupon = createUserCoupon(member, { name: '工作日午市', reduce_price: '15.00' })
  shop.userCoupons.unshift(coupon)
  const { page, tap, see, answer } = await openApp('pages/subPages/payOnline/index?id=1', { user: member })
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('dialog').getByText(coupon.name).tap()
  await answer('payonline.PayOnline/calculatedAmount', '<h1>502 Bad Gateway</h1>', 502)
  await page.getByPlaceholder('请输入支付金额').fill('100')
  await tap('立即买单')
  await see('暂时连不上服务')
})
