import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { doLogin } from '@/common/askLogin'
import { HOME, LOGIN } from '@/config/pageTable'
import { changeHands, pages, pushPage, relaunchPage, startPages, stopPages, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { returnToAsker } from './returning'

const CARDS = 'pages/subPages/card/index'
const GOODS = 'pages/subPages/goods/index/index'

beforeEach(() => {
  vi.useFakeTimers()
  startPages()
})

afterEach(async () => {
  // The browser's history follows the pages with a delay.
  await vi.runAllTimersAsync()
  stopPages()
  vi.useRealTimers()
})

const open = (...urls: string[]) => {
  relaunchPage(urls[0])
  urls.slice(1).forEach((url) => pushPage(url))
}

const logIn = () => {
  returnToAsker(topPage()!)
  return pages.map(({ url }) => url)
}

test.each([
  ['the page that asked, with its options', [HOME, `${GOODS}?goods_id=12`], [HOME, `${GOODS}?goods_id=12`]],
  ['a page without options', [CARDS], [CARDS]],
  [
    'home, in place of the page that closes an account',
    [CARDS, 'pages/subPages/write/write?a=1'],
    [`${HOME}?a=1`],
  ],
])('a login leads back to %s', (_, stack, left) => {
  open(...stack)
  doLogin()
  expect(logIn()).toEqual(left)
})

test.each([
  [[CARDS, LOGIN], [CARDS]],
  [[LOGIN], [HOME]],
])('a login that no page asked for, on %j, leaves %j', (stack, left) => {
  storage.remove('currentPage')
  open(...stack)
  expect(logIn()).toEqual(left)
})

test('nobody is taken away from a page that was opened meanwhile', () => {
  open(HOME, GOODS)
  doLogin()
  const login = topPage()!
  pushPage(CARDS)
  returnToAsker(login)
  expect(topPage()?.route).toBe(CARDS)
})

test.each([
  [CARDS, { goods_id: '12' }],
  [`${HOME}?aid=3`, { goods_id: '12' }],
  [`${GOODS}?goods_id=7`, { goods_id: '7' }],
])('the page at the bottom, %s, loads again with %j', (bottom, options) => {
  open(bottom, `${GOODS}?goods_id=12`)
  doLogin()
  const pageLoad = vi.fn()
  Object.assign(pages[0], { instance: { pageLoad } })
  logIn()
  vi.advanceTimersByTime(200)
  expect(pageLoad.mock.calls).toEqual([[options]])
})

test.each([
  ['the same person', true, () => undefined, true],
  ['somebody else', true, () => changeHands(true), false],
  ['the same person after a logout', true, () => (changeHands(false), changeHands(true)), false],
  ['whoever has only looked at it', false, () => undefined, false],
])('%s finds the page as he left it: %#', (_, isInUse, whoComes, isFound) => {
  changeHands(true)
  open(HOME, `${GOODS}?goods_id=12`)
  const asker = topPage()!
  asker.isInUse = isInUse
  // The page below must not load again: he may have chosen something there.
  const pageLoad = vi.fn()
  Object.assign(pages[0], { instance: { pageLoad } })
  doLogin()
  whoComes()
  expect(logIn()).toEqual([HOME, `${GOODS}?goods_id=12`])
  expect([topPage() === asker, asker.closed]).toEqual([isFound, !isFound])
  vi.advanceTimersByTime(200)
  expect(pageLoad).not.toHaveBeenCalled()
})
