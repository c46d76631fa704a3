/*
 * Checks how a poster's request is put together, how the groups of a drawing become flat lists of
 * pictures and texts, and how a text is broken into lines. The functions are called directly with
 * small inputs, so neither the network nor a canvas takes part.
 */
import { expect, test } from 'vitest'
import { wrapText } from '@/platform/poster'
import { posterRequest, toPosterInput, type PosterData, type PosterType } from './posterRequest'

test.each<[PosterType, PosterData, string, PosterData]>([
  ['goods', { pId: 5 }, 'goods/getQrcode', { goods_id: 5, activitys_id: '' }],
  ['goods', { pId: 5, activitysId: 3 }, 'goods/getQrcode', { goods_id: 5, activitys_id: 3 }],
  [
    'free_id',
    { pId: 5, freeId: 7, cardId: 9 },
    'free.Free/getFreePoster',
    { goods_id: 5, free_id: 7, card_id: 9, freeId: 7, cardId: 9 },
  ],
  ['luck', { pId: 2, period_id: 8 }, 'luck.luck/getQrcode', { luck_id: 2, period_id: 8 }],
  ['clock', { clock_id: 1, postertype: 'x' }, 'clock.Clock/newClockImg', { clock_id: 1 }],
])('a %s poster about %o is asked for the same way every time', (type, data, route, keys) => {
  const request = { route, params: { ...keys, diyPoster: 1 } }
  expect(posterRequest(type, data)).toEqual(request)
  // The second call gets the same data object, so it fails if the first one removed keys from it.
  expect(posterRequest(type, data)).toEqual(request)
})

test('groups are laid out on one sheet, and wrapped texts start where they belong', () => {
  const text = { type: 'text', y: 100, width: 80, text: '春' }
  const children = [
    { type: 'image', x: 10, y: 10, width: 50, height: 50, url: 'a.png', isCircular: true, radius: 25 },
    { ...text, maxLine: 2, lineHeight: 40 },
    { ...text, x: '5', y: '100', maxWidth: '60', color: '#f00' },
    { ...text, maxWidth: 60, maxLine: 1 },
    { ...text, maxLine: 2, fontSize: 20, text: null },
    { type: 'line' },
  ]
  // The group's offset of 20, 30 is added to its children: the picture at 10, 10 lands at 30, 40.
  // A text at 100 lands at 130, and a wrapped one goes up by its line height, to 130 - 40 = 90.
  const drawing = { width: 375, height: 600, children: [{ x: 20, y: 30, children }] }
  const { pics, texts } = toPosterInput(drawing)
  expect(pics).toEqual([{ src: 'a.png', x: 30, y: 40, w: 50, h: 50, r: 25 }])
  expect(texts).toMatchObject([
    { x: 20, y: 90, w: 80, multiple: true, clamp: 2 },
    { x: 25, y: 130, w: 60, color: '#f00' },
    { y: 130, clamp: 1 },
    { y: 102, lineHeight: 28, multiple: true, text: '' },
  ])
  // Prices and the like are never cut.
  expect(texts[1].clamp).toBeUndefined()
})

// The measuring function counts 1 for each sign, so the room is a number of signs. The ellipsis
// takes up room too, a Latin word is split only if it is longer than a line, and a comma pulls the
// sign before it down rather than start a line.
test.each([
  ['东湖', 5, 2, ['东湖']],
  ['东湖边的旅馆', 3, 2, ['东湖边', '的旅馆']],
  ['东湖边的旅馆很安静', 3, 2, ['东湖边', '的旅…']],
  ['东湖', 0, 1, ['…']],
  ['送 iPhone 壳', 5, 3, ['送 ', 'iPhon', 'e 壳']],
  ['买龙井茶 AirPods', 9, 2, ['买龙井茶 ', 'AirPods']],
  ['春天来了，喝茶', 4, 2, ['春天来', '了，喝茶']],
])('%s in a room for %i signs and %i lines', (text, room, lines, wrapped) => {
  expect(wrapText(text, room, lines, (part) => [...part].length)).toEqual(wrapped)
})
