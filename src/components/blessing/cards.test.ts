import { expect, test } from 'vitest'
import type { Blessing } from './api'
import { drawnSince, giftWords } from './cards'

const holding = (user_open_num: number, ...counts: (number | string)[]): Blessing => ({
  ...{ blessing_id: 1, user_open_num },
  font: counts.map((num, place) => ({ font_index: place + 1, name: '团平顺'[place], num })),
})

test.each([
  ['a new kind', holding(3, 0, 1), holding(2, 1, 1), '团'],
  ['a double', holding(3, '9', 1), holding(2, '10', 1), '团'],
  ['nothing was drawn', holding(3, 0, 1), holding(3, 0, 1), undefined],
  ["a friend's card came meanwhile", holding(3, 0, 1), holding(3, 0, 2), undefined],
  ['the draw brought no card', holding(3, 0, 1), holding(2, 0, 1), undefined],
])('after a lost answer the cards tell what was drawn: %s', (_, before, now, word) => {
  expect(drawnSince(before, now)?.name).toBe(word)
})

test.each([
  [undefined, '集福', ''],
  [
    { share_title: '送你{$font_name}', share_description: '{$font_name}：{$font_description}' },
    '送你团圆',
    '团圆：$& 一家人',
  ],
])('a card goes out with the words of the operator: %o', (setting, title, desc) => {
  expect(giftWords(setting, { text: '团圆', shareDesc: '$& 一家人' })).toEqual({ title, desc })
})
