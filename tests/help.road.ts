import { expect, test } from 'vitest'
import { feedbacks } from '../sample/themes/help.ts'
import { member, openApp, shop } from './browser.ts'

const HELP = 'pages/subPages/feedback/index/index'
const LIST = 'pages/subPages/feedback/feedbackList/feedbackList'
const DETAIL = 'pages/subPages/feedback/feedbackDetail/feedbackDetail'

test('a question with odd signs in its title is answered under its whole title', async () => {
  const { tap, see, arrive, page } = await openApp(HELP)
  await tap('可以同时使用积分 & 优惠券吗？满 100% 积分抵扣如何计算？')
  await arrive('pages/subPages/feedback/helpDetail/helpDetail')
  await see('先扣优惠券，再按剩余金额计算积分抵扣。')
  expect(await page.locator('header h1').last().innerText()).toContain('满 100% 积分')
})

test('a reply that got lost returns to the input and goes out at the next try', async () => {
  const { tap, see, miss, arrive, page, cutConnection, mendConnection } = await openApp(LIST, {
    user: member,
  })
  await tap('团购券扫码后提示已使用')
  await arrive(DETAIL)
  await see('客服回复')
  const input = page.getByPlaceholder('请输入')
  await input.fill('收到，谢谢！')
  await cutConnection()
  await tap('发送')
  await see('暂时连不上服务，请稍后再试')
  await expect.poll(() => input.inputValue()).toBe('收到，谢谢！')
  await mendConnection()
  await tap('发送')
  await see('我回复')
  expect(
    feedbacks(shop)[0]
      .message_list.map(({ content }) => content)
      .slice(1),
  ).toEqual(['收到，谢谢！'])
  await miss('暂时连不上服务，请稍后再试')
})
