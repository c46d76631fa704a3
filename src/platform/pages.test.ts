import { afterEach, beforeEach, expect, test } from 'vitest'
import {
  askPage,
  changeHands,
  goBack,
  pages,
  pushPage,
  relaunchPage,
  replacePage,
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
  replacePage('pages/mainPages/login/newlogin')
  replacePage(CHOICES)
}

test.each<[string, string | undefined, () => void]>([
  ['a choice', 'the lake', choose],
  ['nothing from somebody who goes back', undefined, () => goBack()],
  ['nothing from somebody who goes elsewhere', undefined, () => relaunchPage(ASKER)],
  ['a choice after a login on the way', 'the lake', () => (logIn(), choose())],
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
