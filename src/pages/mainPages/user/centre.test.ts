import { expect, test } from 'vitest'
import { hideDigits, openConditions, orderRoute, sortMenu, teamRoute } from './centre'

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

test('only what is still to do stands between a distributor and the next level', () => {
  const todo = { finish: '0', text: '累计推广金额', value: '2000 元' }
  const leave_where = [{ introduction: { finish: true } }, {}, null, { introduction: todo }]
  expect(openConditions({ leave_last_info: { leave_where } })).toEqual([todo])
  expect(openConditions({})).toEqual([])
})

test.each([
  [{ is_move_protect: 1, team_diy: '2' }, 'lv=1&listStyle=2'],
  [{ is_move_protect: '0', team_diy: 2 }, 'lv=0&listStyle=2'],
  [{ is_move_protect: 1, team_diy: '1' }, 'lv=0&listStyle=1'],
])('the team of %j opens at its level', (dealer, query) => {
  expect(teamRoute(dealer)).toContain(query)
})
