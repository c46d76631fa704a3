import { expect, test } from 'vitest'
import { member, openApp, shop, type Road } from './browser.ts'

const GOODS = 'pages/subPages/goods/index/index'
const CHECKOUT = 'pages/subPages/flow/checkout'
const SUCCESS = 'pages/subPages/flow/success'

/** From the goods page to the paid order; whom it credits. */
const buy = async ({ page, tap, arrive }: Road) => {
  await tap('立即购买')
  await arrive(CHECKOUT)
  await tap('提交订单')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await arrive(SUCCESS)
  return shop.orders[0].asked.userDeaerID
}

test('an order credits whom its goods page asks for, also after another purchase, and never the buyer', async () => {
  member.balance = '2000.00'
  const road = await openApp(`${GOODS}?goods_id=1&referee_id=71`, { user: member })
  const { page, arrive, back } = road
  const asked: (string | null)[] = []
  page.on('request', (request) => {
    const { searchParams: query } = new URL(request.url())
    if (query.get('s')?.endsWith('goods/detail')) asked.push(query.get('referee_id'))
  })
  const open = async (query: string, name: string) => {
    await page.evaluate((hash) => (location.hash = hash), `#/${GOODS}?${query}`)
    await page.locator(`[data-route="${GOODS}"]:not([inert])`, { hasText: name }).waitFor()
  }
  expect(await buy(road)).toBe('71')
  await back()
  await arrive(GOODS)
  // The purchase has ended, the page still names him.
  expect(await buy(road)).toBe('71')
  await back()
  await arrive(GOODS)

  await open('goods_id=4&referee_id=72', '耶加雪菲')
  await back()
  await arrive(GOODS)
  await open(`goods_id=121&referee_id=${member.user_id}`, '代金券')
  // A restart on the way to the payment loses nobody.
  await road.tap('立即购买')
  await arrive(CHECKOUT)
  await page.reload()
  await arrive(CHECKOUT)
  await road.tap('提交订单')
  await page.locator('[value=balance]').tap()
  await road.tap('确认支付')
  await arrive(SUCCESS)
  expect(shop.orders[0].asked.userDeaerID).toBe('71')
  expect(asked.slice(-5)).toEqual(['71', '71', '72', '71', '71'])
})
