import { expect, test } from 'vitest'
import { parseRoute, readAddress, withQuery } from './routes'
import { shareAddress } from './share'

test.each([
  ['pages/a/index', {}],
  ['/pages/a/index?x=1&y=a=b&z', { x: '1', y: 'a=b', z: '' }],
  ['pages/a/index?q=a?b+c&title=%E5%AE%A2', { q: 'a?b+c', title: '%E5%AE%A2' }],
])('load options of %s stay as written', (url, options) => {
  expect(parseRoute(url)).toEqual({ route: 'pages/a/index', options })
})

test.each(['A&B 50%', '%41', '桂花拿铁 1/2 糖', 'api/goods?id=1#top', 'a=b&key=c', '["1_2"]', 'a\nb'])(
  'the page that is told "%s" reads it whole',
  (key) => {
    const address = withQuery('pages/a/index', { id: 3, key })
    const { options } = parseRoute(readAddress(new URL(`http://x/#/${address}`).hash))
    expect({ ...options, key: decodeURIComponent(options.key) }).toEqual({ id: '3', key })
  },
)

test('a page is told what there is, a 0 too, and the newest of it', () => {
  const query = { a: 0, b: '', c: undefined, d: null, e: '0', x: 2 }
  expect(withQuery('pages/a/index?x=1&name=A%26B', query)).toBe('pages/a/index?x=2&name=A%26B&a=0&e=0')
  expect(withQuery('pages/a/index?x', { b: '' })).toBe('pages/a/index?x')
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
