/*
 * Follows scanned texts and link options to what they lead to: the route of another page, a prize
 * to write off here, or nothing. Codes pass through reading and placing in one go, while tickets
 * and prizes named by a link are read by functions of their own.
 */
import { expect, test } from 'vitest'
import { askedPrize, canBeSent, placeOf, prizeOf, readCode, readTicket } from './writeOffCode'

const counter = { bus_id: 2, store_id: 304 }
const ORDER =
  'pages/mainPages/order/selfcancel?order_type=store&code=A7&bus_id=2&store_id=304&order_id=51&isurl=1'
const CARD = 'pages/subPages/card/cancel?card_user_id=9&bus_id=2&store_id=304'

/**
 * A route comes back as its full text, so the order of its parameters counts; a prize is cut down
 * to its kind.
 */
const scan = (text: string) => {
  const code = readCode(text)
  const place = code && placeOf(code, counter)
  return typeof place === 'object' ? place.kind : place
}

// The first text is escaped twice: it becomes `o%3D51%26d%3DA7`, then `o=51&d=A7`, which is order
// 51 with code A7. In the likes prize `a` is empty, so the lottery is passed over and `h` decides.
test.each([
  ['a short text, escaped', 'https://x.cn/s?scene=o%253D51%2526d%253DA7', ORDER],
  ['the parameter of an address', 'https://x.cn/s?code=1&param=o%253D51%2526d%253DA7', ORDER],
  ['a record; the card goes before the order', '{"card_user_id":9,"order_id":51,"code":"A7"}', CARD],
  ['a likes prize with an empty lottery', 'scene=a%3D%26h%3D12%26k%3D0%26j%3D7', 'likes'],
  ['a lottery', '{"luck_id":"3","luck_code":"LK1"}', 'lottery'],
  ['an address without the parameter', 'https://x.cn/?o=51', undefined],
  ['a broken escape', '50%scene', undefined],
  ['nothing', 'null', undefined],
  ['a number', '6901234567892', undefined],
  ['a record of something else', '{"order_id":null,"url":1}', undefined],
  ['a code that would add to the route', '{"order_id":"51&bus_id=9","code":"A7"}', undefined],
])('%s', (_, text, place) => {
  expect(scan(text)).toBe(place)
})

const HOME = 'pages/subPages/business/index'

// The page's path has to follow the "#" or stand before any "?". That is why a path inside the
// `to` parameter gives no ticket.
test.each([
  ['its own host', `https://x.cn/#/${HOME}?assist_help_id=31&user_id=7`, '31'],
  [
    'another host, and an older link',
    `http://192.168.0.2:81/h5/?from=a#/${HOME}?bus_id=2&assist_help_id=31`,
    '31',
  ],
  ['a page without "#", in a folder', `https://x.cn/h5/${HOME}?assist_help_id=31#wechat_redirect`, '31'],
  ['the same page without a ticket', `https://x.cn/#/${HOME}?bus_id=2`, undefined],
  ['another page', 'https://x.cn/#/pages/mainPages/index/index?assist_help_id=31', undefined],
  ['an address that only names the page', `https://x.cn/?to=/${HOME}?assist_help_id=31`, undefined],
  ['no address', `${HOME}?assist_help_id=31`, undefined],
])('a scanned ticket: %s', (_, text, ticket) => {
  expect(readTicket(text)?.assist_help_id).toBe(ticket)
})

test('a prize of the link goes without a store, and only when it is whole', () => {
  const asked = askedPrize({ luck_id: '3', luck_code: 'LK1', hit_id: '8' })!
  const prize = prizeOf(asked, counter, false)!
  expect([prize.question, prize.form.store_id, prize.form.period_id]).toEqual(['确认核销:LK1', '', 0])
  expect(canBeSent(prize)).toBe(true)
  // Without a `hit_id` the scanned code still makes a prize, but one that can't be sent.
  expect(canBeSent(prizeOf(readCode('{"luck_id":"3","luck_code":"LK1"}')!, counter)!)).toBe(false)
  // The link's own members go before its `scene`, and a `prize_index` of '0' counts as present
  // because it is text.
  const both = { scene: 'a%3D3%26b%3DLK1', blessing_id: '12', prize_index: '0', user_id: '7' }
  expect(prizeOf(askedPrize(both)!, counter, false)?.kind).toBe('blessing')
  expect(askedPrize({ luck_id: '3', luck_code: '', hit_id: '8' })).toBeUndefined()
})
