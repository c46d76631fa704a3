import { expect, test } from 'vitest'
import { parseRoute, readAddress } from './routes'
import { shareAddress } from './share'

test.each([
  ['pages/a/index', {}],
  ['/pages/a/index?x=1&y=a=b&z', { x: '1', y: 'a=b', z: '' }],
  ['pages/a/index?q=a?b+c&title=%E5%AE%A2', { q: 'a?b+c', title: '%E5%AE%A2' }],
])('load options of %s stay as written', (url, options) => {
  expect(parseRoute(url)).toEqual({ route: 'pages/a/index', options })
})

test('a broken escape keeps no other from being undone', () => {
  expect(readAddress('#/pages/a?x=%E6%20%22')).toBe('pages/a?x=%E6 "')
})

test('an address from outside loses only the escapes of the browser', () => {
  expect(readAddress('#/pages/a?name=%E6%9D%AD%E5%B7%9E%20%22a%22&link=https%3A%2F%2Fx%3Fa%3D1%2526')).toBe(
    'pages/a?name=杭州 "a"&link=https%3A%2F%2Fx%3Fa%3D1%2526',
  )
})

test('a shared address holds together in a chat, and opens with the options that were shared', () => {
  const path = 'pages/a?name=客 "a"&link=https%3A%2F%2Fx%3Fa%3D1%2526'
  const address = shareAddress(`/${path}`)
  expect(address).toMatch(/^[!-~]+$/)
  expect(readAddress(new URL(address).hash)).toBe(path)
})
