import { expect, test } from 'vitest'
import { member, openApp } from './browser.ts'

const HOME = 'pages/mainPages/index/index'

test('a word reaches the goods list whole and then stands first among the recent ones', async () => {
  const stored = { recentSearch: ['民宿', 'A&B 50%', '鲜花', '龙井', '面', '咖啡', '茶'] }
  const { page, arrive, url, back, tap } = await openApp('pages/mainPages/search/index', { stored })
  const words = () => page.locator('.tags button').allTextContents()
  await page.getByPlaceholder('请输入您搜索的商品').fill('A&B 50%')
  await page.keyboard.press('Enter')
  await arrive('pages/subPages/category/list')
  expect(decodeURIComponent(String(await url()).split('key=')[1])).toBe('A&B 50%')
  await back()
  await expect.poll(words).toEqual(['A&B 50%', '民宿', '鲜花', '龙井', '面', '咖啡'])
  await tap('龙井')
  await arrive('pages/subPages/category/list')
  await back()
  expect((await words())[0]).toBe('A&B 50%')
  await page.getByLabel('清空搜索记录').tap()
  await expect.poll(words).toEqual([])
})

test('the cross brings back all that the chosen tab lists, whichever tap has read its word', async () => {
  const list = 'pages/subPages/goodsManage/index?bus_id=2&store_id=-1'
  const { page, tap } = await openApp(list, { user: member })
  const rows = () => page.getByRole('article').count()
  await tap('出售中')
  await expect.poll(rows).toBeGreaterThan(5)
  await page.getByPlaceholder('搜索商品').fill('茶')
  await tap('出售中')
  await expect.poll(rows).toBeLessThan(5)
  await page.getByLabel('清空').tap()
  await expect.poll(rows).toBeGreaterThan(5)
  await page.getByRole('tab', { name: '出售中', selected: true }).waitFor()
})

test('the notice in place of broadcasts leads home by its button; a tap beside it leaves a way back', async () => {
  const live = 'pages/subPages/live/index'
  const { page, see, miss, tap, arrive, answer } = await openApp(live)
  await see('直播在微信小程序')
  // What has just opened takes no touch for a moment.
  await page.waitForTimeout(500)
  await page.touchscreen.tap(195, 800)
  await miss('直播在微信小程序')
  await page.getByLabel('返回').tap()
  await arrive(HOME)
  await page.goto(`/#/${live}`)
  await see('直播在微信小程序')
  // The second half of a double tap closes nothing.
  await page.waitForTimeout(500)
  await page.getByLabel('关闭').tap()
  await arrive(HOME)

  await answer('setting/index', { code: 1, data: { name: '拾光杭州' } })
  await page.evaluate(() => localStorage.clear())
  await page.goto(`/#/${live}`)
  await page.reload()
  await see('此平台暂无直播！')
  await tap('确定')
  await arrive(HOME)
})
