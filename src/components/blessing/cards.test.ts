/*
 * Fills share texts with a card's word and description. "$&" has to survive, though a plain
 * replacement string would expand it.
 */
import { expect, test } from 'vitest'
import { giftWords } from './cards'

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
