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
  await see('先扣积分，再按剩余金额使用优惠券。')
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

test('a complaint tapped twice arrives once, with three pictures whose first upload failed', async () => {
  const { tap, see, arrive, back, page, cutConnection, mendConnection } = await openApp(HELP, {
    user: member,
  })
  const before = feedbacks(shop).length
  await tap('我要反馈')
  await page.getByPlaceholder('简单概括一下问题').fill('核销码打不开')
  await page.getByPlaceholder('请描述您遇到的问题或对本产品的建议...').fill('点开后一直空白。')
  const picture = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('89504e470d0a1a0a', 'hex') }
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: '添加图片' }).tap(),
  ])
  await cutConnection()
  await chooser.setFiles([1, 2, 3, 4].map((number) => ({ ...picture, name: `${number}.png` })))
  await see('最多选择3张，其余未添加')
  await tap('确定')
  await see('上传失败')
  await tap('确定')
  await see('3/3')
  await mendConnection()
  const submit = page.getByRole('button', { name: '提交' })
  await expect.poll(() => submit.isEnabled(), { timeout: 8000 }).toBe(true)
  await submit.evaluate((button: HTMLElement) => (button.click(), button.click()))
  await arrive(DETAIL)
  await see('点开后一直空白。')
  expect(feedbacks(shop).length).toBe(before + 1)
  expect(feedbacks(shop)[0].imgList.length).toBe(3)
  await back()
  await arrive(HELP)
})
