import { expect, test } from 'vitest'
import { member, openApp, shop } from './browser.ts'

test('the promotion kit: its text on the clipboard, the poster and each picture saved once', async () => {
  shop.goods.find(({ goods }) => goods.goods_id === 3)!.goods.selling_point = '<b>秋桂</b>入茶'
  const { page, tap, see, answer, mendConnection } = await openApp('', { user: member })
  await answer('goods/getQrcode', { code: 1, data: null })
  await page.goto('/#/pages/subPages/goods/spread?goods_id=3')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await see('生成失败,请重试')
  await tap('确定')
  await see('<b>秋桂</b>入茶')
  await tap('复制发圈文案')
  await see('已复制')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain('【桂花龙井拿铁】')

  await mendConnection()
  await page.getByText('海报没有生成').filter({ visible: true }).first().tap()
  await page.locator('.pictures button').first().locator('img').waitFor()
  let files = 0
  page.on('download', () => (files += 1))
  const save = page.getByRole('button', { name: '保存发圈图片' })
  await save.evaluate((button: HTMLElement) => [button.click(), button.click()])
  await see('保存成功，共 6张图片')
  await expect.poll(() => files).toBe(6)
})

test('whoever opens what somebody has shared is bound to him, and nobody to himself', async () => {
  // The home page makes room for the free-bill page at once.
  const stored = { appSetting: { free: { free_home_page: 1 } } }
  shop.setting.free = { free_home_page: 1 }
  const { page, arrive } = await openApp('pages/mainPages/user/index', { user: member, stored })
  const inviters: (string | null)[] = []
  page.on('request', (request) => {
    const { searchParams: asked } = new URL(request.url())
    if (asked.get('s')?.endsWith('bindingDistribution')) inviters.push(asked.get('referee_id'))
  })
  const open = (link: string) => page.evaluate((hash) => (location.hash = hash), `#/${link}`)
  const pages = {
    'pages/subPages/groups/index/index': 'groups_group_id=1&referee_id=71',
    'pages/subPages/bargain/index/index': 'group_id=1&referee_id=72',
    'pages/subPages/store/index': 'bus_id=2&referee_id=73',
  }
  for (const [route, query] of Object.entries(pages)) {
    await open(`${route}?${query}`)
    await arrive(route)
  }
  await open(`pages/subPages/store/index?bus_id=1&referee_id=${member.user_id}`)
  await open('pages/mainPages/index/index?referee_id=74')
  await arrive('pages/subPages/myfreeBill/index')
  expect(inviters).toEqual(['71', '72', '73', '74'])
})
