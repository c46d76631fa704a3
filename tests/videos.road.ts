/*
 * Swipes through the film player in a browser and checks which film is in view, whether it plays
 * and whether it is collected. The helpers find the film by a point on the screen, because several
 * slides can be in the document at once. Most tests leave the player or a goods page and look at
 * the films again from there, so the pages underneath matter as much as the one on top.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { collectMemory } from '../sample/themes/videos.ts'
import { member, openApp, shop, swipeUp } from './browser.ts'

const PLAYER = 'pages/subPages/videoGoods/video'

const swipe = (page: Page) => swipeUp(page, 195, 500)

/** What a finger in the middle of the screen would touch: the film in view. */
const inView = (page: Page, part: string) =>
  page.evaluateHandle(
    (selector) => document.elementFromPoint(195, 400)?.closest('.slide')?.querySelector(selector),
    part,
  )

/**
 * Gives an empty text while no slide lies under the point, for instance when something covers it,
 * so callers poll where the page may still be moving.
 */
const nameInView = async (page: Page) =>
  (await inView(page, '.strip .line-1')).evaluate((name) => name?.textContent ?? '')

test('all films come by, though one page got lost on the way, and none twice', async () => {
  const road = await openApp('pages/subPages/videoGoods/videoGoods', { user: member })
  const { page, see, arrive, tap } = road
  await tap('桂花龙井拿铁')
  await arrive(PLAYER)
  await see('阿芷 刚刚下单了 桂花龙井拿铁')
  const names: string[] = []
  // A swipe that leads nowhere adds no name, since only a change is noted. The swipes of turns 5
  // to 13 happen without a connection, and the spare turns up to 90 make up for those that stand
  // still. A film that came back later would be noted again and make the set smaller than 26.
  for (let turn = 0; turn < 90 && names.length < 26; turn += 1) {
    const name = await nameInView(page)
    if (names.at(-1) !== name) names.push(name)
    if (turn === 5) await road.cutConnection()
    if (turn === 14) await road.mendConnection()
    await swipe(page)
    await page.waitForTimeout(150)
  }
  expect(new Set(names).size).toBe(26)
}, 90_000)

test('a film is collected once by two quick taps, is silent below its goods, and waits there', async () => {
  const { page, arrive, back, tap, see, miss } = await openApp('pages/subPages/videoGoods/videoGoods', {
    user: member,
  })
  await tap('桂花龙井拿铁')
  await arrive(PLAYER)
  await see('阿芷 刚刚下单了 桂花龙井拿铁')
  await swipe(page)
  await miss('阿芷 刚刚下单了 桂花龙井拿铁')
  const name = await nameInView(page)
  const collect = (await inView(page, '.collect')).asElement()!
  const count = Number(await collect.textContent())
  // Both clicks fall into one call in the page, so no answer can come between them. A second click
  // that took the film out again would leave the set empty.
  await collect.evaluate((button) => [(button as HTMLElement).click(), (button as HTMLElement).click()])
  await expect.poll(() => collect.textContent()).toBe(String(count + 1))
  expect(collectMemory(shop).size).toBe(1)

  // Counts over the whole document, so a film that plays on under another page is found too.
  const playing = () =>
    page.evaluate(() => [...document.querySelectorAll('video')].filter((film) => !film.paused).length)
  await expect.poll(playing).toBe(1)
  // Paused by hand, the tap on the goods starts it again: nobody may hear it there.
  await page.touchscreen.tap(195, 400)
  await expect.poll(playing).toBe(0)
  await page.getByRole('link').filter({ hasText: name }).tap()
  await arrive('pages/subPages/goods/index/index')
  await see('立即购买')
  expect(await playing()).toBe(0)
  await back()
  await arrive(PLAYER)
  await expect.poll(() => nameInView(page)).toBe(name)
  await expect.poll(playing).toBe(1)
})

test('who logs in on the way finds the film in view, and as his own what he has collected', async () => {
  const [{ goods }] = shop.goods
  // Collected in the back end before the app opens: a visitor without a login must see it as not
  // collected, and the member must see it after his return.
  collectMemory(shop).add(`${member.user_id}/${goods.goods_id}`)
  const { page, arrive, back, tap, see, miss, logIn } = await openApp(`${PLAYER}?goods_id=${goods.goods_id}`)
  await arrive(PLAYER)
  await expect.poll(() => nameInView(page)).toBe(goods.goods_name)
  const isCollected = async () =>
    (await inView(page, '.collect')).evaluate((button) => button?.getAttribute('aria-pressed'))
  expect(await isCollected()).toBe('false')
  await page.getByRole('link').filter({ hasText: goods.goods_name }).tap()
  await arrive('pages/subPages/goods/index/index')
  await tap('立即购买')
  await logIn(member)
  await see('立即购买')
  await back()
  await arrive(PLAYER)
  // This toast lies over the film.
  await miss('登录成功')
  await expect.poll(() => nameInView(page)).toBe(goods.goods_name)
  await expect.poll(isCollected).toBe('true')
})

test('a film in a description is silent under the next page', async () => {
  const [{ goods }] = shop.goods
  // The loop keeps the film from stopping at its own end, so a pause can only come from leaving
  // the page.
  goods.content = '<video src="/sample/video.mp4" controls loop></video>'
  const url = `pages/subPages/goods/index/index?goods_id=${goods.goods_id}`
  const { page, tap, arrive } = await openApp(url, { user: member })
  const film = page.locator('.rich-text video')
  const isPaused = () => film.evaluate((video: HTMLVideoElement) => video.paused)
  await film.evaluate((video: HTMLVideoElement) => video.play())
  expect(await isPaused()).toBe(false)
  await tap('立即购买')
  await arrive('pages/subPages/flow/checkout')
  expect(await isPaused()).toBe(true)
})
