import { test } from 'vitest'
import { member, openApp } from './browser'

/** Functions that came after the browsers of the build's target. */
const NEWER = `
  for (const name of ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'])
    delete Array.prototype[name]
  for (const name of ['hasOwn', 'groupBy']) delete Object[name]
  for (const name of ['structuredClone', 'requestIdleCallback', 'Iterator']) delete window[name]
  for (const name of ['any', 'timeout']) delete AbortSignal[name]
  delete String.prototype.at
  delete Element.prototype.checkVisibility
  delete Promise.withResolvers
  delete crypto.constructor.prototype.randomUUID`

test('a browser of years ago shows the home page, and goods from it to the checkout', async () => {
  const { page, tap, see, arrive } = await openApp('', { user: member })
  await page.addInitScript({ content: NEWER })
  await page.reload()
  await page.getByRole('button', { name: '关闭' }).tap()
  await tap('片儿川面 + 卤蛋 单人午餐')
  await arrive('pages/subPages/goods/index/index')
  await tap('立即购买')
  await see('提交订单')
})
