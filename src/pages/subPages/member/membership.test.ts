import { expect, test } from 'vitest'
import { cardTerm, giftText, takenShare } from './membership'

test.each([
  [
    { card_type: '2', card_time_date: { start_time: '2026-12-01', end_time: '2027-12-31' } },
    '2026-12-01至2027-12-31',
  ],
  [{ card_type: 1, card_time_date: '90' }, '90天'],
  [{ card_type: 2, card_time_date: { start_time: '2026-12-01' } }, ''],
  [{ card_type: 2 }, ''],
])('%j is valid for "%s"', (card, term) => {
  expect(cardTerm(card)).toBe(term)
})

test.each([
  ['下午茶折扣', '4', '下午茶折扣4张'],
  ['下午茶折扣', undefined, '下午茶折扣'],
  [undefined, 0, ''],
])('a card with coupon %s, %s times, gives "%s"', (name, count, text) => {
  expect(giftText(name, count)).toBe(text)
})

test('shares are whole percents, and none is unknown', () => {
  expect([0, 0.29, '0.57', 0.58, 0.999, 1, -1, undefined].map(takenShare)).toEqual([
    0, 29, 57, 58, 99, 100, -1, -1,
  ])
})
