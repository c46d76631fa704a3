import type { Road } from './browser.ts'

const HOUR = 60 * 60 * 1000

/** The whole application, up to the ways to pay. */
export const fillInLiveRoom = async ({ page, see, tap, miss }: Road) => {
  await see('山茶与海')
  await page.getByPlaceholder('填写', { exact: true }).fill('林小满')
  await page.getByPlaceholder(/直播间用途/).fill('圣诞热饮上新')
  await page.getByPlaceholder('请填写').first().fill('满满')
  await page.getByPlaceholder('请填写').last().fill('manman')
  // An answer that told the time would set the clock right between two wheels.
  await page.route(/\/web\/index\.php/, async (call) => {
    const response = await call.fetch()
    await call.fulfill({ response, headers: { ...response.headers(), date: '' } })
  })
  // The wheels begin at this moment.
  const now = await page.evaluate(() => Date.now())
  for (const [hours, label] of ['直播开始时间', '直播结束时间'].entries()) {
    await page.clock.setSystemTime(now + (24 + hours) * HOUR)
    await tap(label)
    await tap('确定')
    await miss('确定')
  }
  await tap('支付80.00元并提交申请')
}
