import { expect, test } from 'vitest'
import { hideDigits, orderRoute, sortMenu } from './centre'

test('the menu stands in the order of its numbers, entries without one first', () => {
  const menus = { a: { sort: 3 }, b: { sort: '1' }, c: { sort: '' }, d: { sort: 'x', id: 'own' }, e: null }
  expect(sortMenu(menus).map(({ id }) => id)).toEqual(['c', 'own', 'b', 'a'])
  expect([sortMenu(null), sortMenu([])]).toEqual([[], []])
})

test('a phone number shows its ends', () => {
  expect(hideDigits('13812345678')).toBe('138***5678')
})

test.each([
  ['payment', 'pages/other', 'pages/mainPages/order/index?type=payment'],
  ['refund', '', 'pages/mainPages/order/refund/index'],
  ['all', 'pages/other', 'pages/other'],
  ['toString', 'pages/other', 'pages/other'],
])('the order shortcut "%s" leads to its list', (type, url, route) => {
  expect(orderRoute(type, url)).toBe(route)
})
