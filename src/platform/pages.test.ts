import { afterEach, beforeEach, expect, test } from 'vitest'
import { LOGIN } from '@/config/pageTable'
import {
  askPage,
  changeHands,
  goBack,
  pages,
  pushPage,
  relaunchPage,
  replacePage,
  resumeHeld,
  startPages,
  stopPages,
  topPage,
} from './pages'

const ASKER = 'pages/subPages/flow/checkout'
const CHOICES = 'pages/subPages/store/list'

beforeEach(() => {
  changeHands(true)
  startPages()
  pushPage(ASKER)
})

afterEach(stopPages)

const choose = () => topPage()!.giveBack('the lake')
const logIn = () => {
  replacePage(LOGIN)
  replacePage(CHOICES)
}
const logInAgain = () => {
  replacePage(LOGIN, undefined, { holds: true })
  resumeHeld()
}

test.each<[string, string | undefined, () => void]>([
  ['a choice', 'the lake', choose],
  ['nothing from somebody who goes back', undefined, () => goBack()],
  ['nothing from somebody who goes elsewhere', undefined, () => relaunchPage(ASKER)],
  ['a choice after a login on the way', 'the lake', () => (logIn(), choose())],
  ['a choice made on a page that waited behind the login', 'the lake', () => (logInAgain(), choose())],
  [
    'nothing from somebody who leaves the login',
    undefined,
    () => (replacePage(LOGIN, undefined, { holds: true }), goBack()),
  ],
  ['nothing of what another person has chosen', undefined, () => (changeHands(true), logIn(), choose())],
])('a page that asks gets %s', async (_, given, act) => {
  const answer = askPage<string>(CHOICES)
  act()
  expect(await answer).toBe(given)
  expect(topPage()!.route).toBe(ASKER)
})

test('a second tap asks nothing, and a late choice closes no other page', async () => {
  const answer = askPage<string>(CHOICES)
  expect(await askPage(CHOICES)).toBeUndefined()
  const chooser = topPage()!
  pushPage('pages/subPages/address/index')
  chooser.giveBack('the lake')
  expect(await answer).toBe('the lake')
  expect(pages).toHaveLength(4)
})

test.each([
  ['comes back as it was left', () => resumeHeld(), ['hide', 'show']],
  ['closes with the page before it', () => goBack(), ['hide', 'unload']],
  [
    'closes for somebody else',
    () => (changeHands(true), resumeHeld() || replacePage(ASKER)),
    ['hide', 'unload'],
  ],
])('a page that waits behind a login %s', (_, act, heard) => {
  const page = topPage()!
  const told: string[] = []
  const tell = (name: string) => () => void told.push(name)
  Object.assign(page, { instance: {} })
  page.listen(null, [{ show: tell('show'), hide: tell('hide'), unload: tell('unload') }])
  replacePage(LOGIN, undefined, { holds: true })
  expect(pages).not.toContain(page)
  act()
  expect(told).toEqual(heard)
  expect(page.isTop()).toBe(!page.closed)
})

test('a page can take the place of two', () => {
  pushPage(CHOICES)
  topPage()!.replace('pages/subPages/flow/success', {}, { withBelow: true })
  expect(pages.map(({ route }) => route)).toEqual([
    'pages/mainPages/index/index',
    'pages/subPages/flow/success',
  ])
})
