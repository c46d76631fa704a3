/*
 * Feeds plain and encoded entry codes to `entryRoute` and compares whole routes, so the order of
 * the parameters counts too.
 */
import { expect, test } from 'vitest'
import { HOME } from '@/config/pageTable'
import { entryRoute } from './entryLink'

// "constructor" exists on the prototype of plain objects, so only a check for own keys leads it
// home. "100%" is no valid percent encoding and must not throw.
test.each([
  ['https://a.cn/app?aUrl=good&goods_id=7', 'pages/subPages/goods/index/index?goods_id=7'],
  [
    encodeURIComponent('https://a.cn/app?aUrl=store&param=s%3D1'),
    'pages/subPages/store/index?param=s%3D1&scene=s%3D1',
  ],
  ['https://a.cn/?aUrl=good&b=1=2&flag', 'pages/subPages/goods/index/index?b=1&flag='],
  ['https://a.cn/?aUrl=cgp&param=5', 'pages/subPages/cgp/index/index?param=5&scene=5&reg_id=5'],
  [
    encodeURIComponent('https://a.cn/?aUrl=cgp&param=reg_id%3D5'),
    'pages/subPages/cgp/index/index?param=reg_id%3D5&scene=reg_id%3D5&reg_id=5',
  ],
  ['aUrl=selfcancel', 'pages/mainPages/order/selfcancel'],
  ['https://a.cn/app?aUrl=constructor', HOME],
  ['100%', HOME],
  [undefined, HOME],
])('the code %s leads to %s', (q, route) => {
  expect(entryRoute(q)).toBe(route)
})
