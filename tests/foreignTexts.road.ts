import { expect, test } from 'vitest'
import { travelNotes } from '../sample/records/travelNotes.ts'
import { openApp, shop } from './browser'

/** What a merchant could write into the description of a goods item. */
const HOSTILE = [
  '<img src=x onerror="window.hurt=1">',
  '<script>window.hurt=1</script>',
  '<svg onload="window.hurt=1"><a xlink:href="javascript:window.hurt=1">link 1</a></svg>',
  '<a href="javascript:window.hurt=1">link 2</a>',
  '<a href="data:text/html,<script>1</script>">link 3</a>',
  '<iframe srcdoc="<script>parent.hurt=1</script>"></iframe>',
  '<form action="/steal"><input name="token"><button>send</button></form>',
  '<style>* { display: none !important }</style>',
  '<div style="po\\73ition/**/:fixed;inset:0;z-index:9999">cover</div>',
  '<dialog open style="width:100vw;height:100vh"><a href="https://shop.example/login">login again</a></dialog>',
  '<math><mtext><table><mglyph><style><img src=x onerror="window.hurt=1"></style></mglyph></table></mtext></math>',
].join('')

test('a description shows its text and runs nothing', async () => {
  const [{ goods }] = shop.goods
  goods.selling_point = `<b style="color: red">好吃</b>${HOSTILE}`
  const { page } = await openApp(`pages/subPages/goods/index/index?goods_id=${goods.goods_id}`)
  const text = page.locator('b', { hasText: '好吃' }).and(page.locator('[style]'))
  await text.scrollIntoViewIfNeeded()
  expect(await text.evaluate((bold) => getComputedStyle(bold).color)).toBe('rgb(255, 0, 0)')
  for (const link of await page.locator('a', { hasText: 'link' }).all()) {
    expect((await link.getAttribute('href')) ?? '').not.toMatch(/script|data:/)
  }
  const cover = page.getByText('cover', { exact: true })
  expect(await cover.evaluate((box) => getComputedStyle(box).position)).toBe('static')
  expect(await page.locator('iframe, dialog, form[action], input[name=token]').count()).toBe(0)
  expect(await page.evaluate(() => 'hurt' in window)).toBe(false)
})

/** A web address in a route of a link that anybody could send. */
const linkTo = (route: string, address: string) =>
  `pages/mainPages/index/${route}?link=${encodeURIComponent(address)}`

test('a link from outside names the foreign site that it shows or sends a scanned code to', async () => {
  const road = await openApp(linkTo('webview', 'https://tovalen.example/win'))
  const { page, see, tap, arrive } = road
  await page.route(/^https:/, (call) => call.fulfill({ contentType: 'text/html', body: 'You have won' }))
  await page.getByRole('heading', { name: 'tovalen.example' }).waitFor()
  await page.goto(`/#//${linkTo('webview', 'https://second.example/win')}`)
  await page.getByRole('heading', { name: 'second.example' }).waitFor()
  await page.reload()
  await page.getByRole('heading', { name: 'second.example' }).waitFor()
  await page.getByRole('button', { name: '返回' }).tap()
  await page.getByRole('heading', { name: 'tovalen.example' }).waitFor()

  await page.goto(`/#//${linkTo('scanQRCode', 'https://tovalen.example/take')}`)
  await see('扫码结果将发送到外部网站 tovalen.example')
  await expect.poll(() => page.frames().length).toBe(1)
  await tap('继续')
  await page.getByPlaceholder('编码内容').fill('A1')
  await tap('确定')
  await arrive('pages/mainPages/index/webview')
  await page.getByRole('heading', { name: 'tovalen.example' }).waitFor()
})

test.each([
  ['a newer browser', false],
  ['a browser without the Navigation API', true],
])(
  'a link in a note names its site; in %s the way back passes over what was read there',
  async (_, isOld) => {
    const [note] = travelNotes(shop)
    note.content = '<a href="https://tovalen.example/note">我的店</a>'
    const road = await openApp(`pages/subPages/firendCircle/main?article_id=${note.article_id}`)
    if (isOld) {
      await road.page.addInitScript(() => Object.defineProperty(window, 'navigation', { value: undefined }))
      await road.page.reload()
    }
    await road.page.route(/^https:/, (call) =>
      call.fulfill({ contentType: 'text/html', body: '<a href="?2">more</a>' }),
    )
    await road.tap('我的店')
    await road.page.getByRole('heading', { name: 'tovalen.example' }).waitFor()
    for (let count = 0; count < 2; count += 1) {
      await road.page.frameLocator('iframe').getByText('more').tap()
      await road.page.waitForTimeout(300)
    }
    await road.page.locator('.page-frame:not([inert])').getByRole('button', { name: '返回' }).tap()
    await road.arrive('pages/subPages/firendCircle/main')
    await road.url()
    await road.back()
    await road.arrive('pages/mainPages/index/index')
  },
)

test("a link from outside shows no picture as the shop's own code", async () => {
  const { arrive } = await openApp('pages/subPages/dealer/apply/attention?wechat_image=%2Ffavicon.svg')
  await arrive('pages/mainPages/index/index')
})
