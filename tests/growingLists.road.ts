import { expect, test } from 'vitest'
import { openApp, shop } from './browser.ts'

const [business] = shop.businesses

test('a list grows as one scrolls; a page that got lost comes at the next tap', async () => {
  const [first] = business.store
  business.store = Array.from({ length: 24 }, (_, index) => ({
    ...first,
    id: 900 + index,
    name: `分店 ${index + 1} 号`,
  }))
  const { page, see, tap, cutConnection, mendConnection } = await openApp(
    `pages/subPages/store/list?bus_id=${business.id}`,
  )
  const scrollDown = () =>
    page
      .locator('.scroller')
      .last()
      .evaluate((list) => list.scrollTo(0, 1e5))
  await see('分店 10 号')
  await cutConnection()
  await scrollDown()
  await see('没有加载出来，点此重试')
  await mendConnection()
  await tap('没有加载出来，点此重试')
  await see('分店 20 号')
  await scrollDown()
  await see('分店 24 号')
  await scrollDown()
  await see('没有更多了')
  expect(await page.getByText(/^分店 \d+ 号$/).count()).toBe(24)
})
