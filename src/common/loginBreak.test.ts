import { afterEach, beforeEach, expect, test } from 'vitest'
import { LOGIN } from '@/config/pageTable'
import { changeHands, pushPage, replacePage, startPages, stopPages, topPage } from '@/platform/pages'
import { keepTyped, takeTyped } from './loginBreak'

const COMMENT = 'pages/subPages/firendCircle/comment?article_id=3'

beforeEach(() => startPages())
afterEach(() => {
  changeHands(false)
  stopPages()
})

/** Writes, is sent to the login or elsewhere, and comes back. */
const writeAndReturn = (over: typeof LOGIN | typeof COMMENT, whoComes: () => void, back: typeof COMMENT) => {
  pushPage(COMMENT)
  const page = topPage()!
  replacePage(over)
  keepTyped(page, '明早就去')
  whoComes()
  replacePage(back)
  return takeTyped(topPage()!)
}

test.each([
  ['the same person', true, () => undefined, '明早就去'],
  ['somebody else', true, () => changeHands(true), undefined],
  ['a visitor who has logged in', false, () => changeHands(true), '明早就去'],
])('%s comes back from the login and finds %s', (_, isLoggedIn, whoComes, found) => {
  changeHands(isLoggedIn)
  expect(writeAndReturn(LOGIN, whoComes, COMMENT)).toBe(found)
  expect(takeTyped(topPage()!)).toBeUndefined()
})

test('another note, and a page that was simply left, begin empty', () => {
  const other = 'pages/subPages/firendCircle/comment?article_id=4' as typeof COMMENT
  expect(writeAndReturn(LOGIN, () => undefined, other)).toBeUndefined()
  replacePage(COMMENT)
  takeTyped(topPage()!)
  expect(writeAndReturn(COMMENT, () => undefined, COMMENT)).toBeUndefined()
})
