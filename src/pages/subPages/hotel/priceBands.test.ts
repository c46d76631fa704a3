import { expect, test } from 'vitest'
import { bandsOf, boundsOf, movedThumbs, rangeOf, thumbsOf } from './priceBands'

const [whole, open] = bandsOf({
  min_price: '0',
  max_price: '1000',
  transition: 50,
  list: [{ name: '500以上', min_price: '500', max_price: '-1' }],
})

test('a band without an upper bound stays open until the upper thumb is drawn below its price', () => {
  expect([whole.name, boundsOf(whole, 50), boundsOf(open, 50)]).toEqual(['￥0-1000', [0, 1000], [0, 550]])
  expect(rangeOf([0, 550], open)).toEqual([0, 500, -1])
  expect(rangeOf([0, 400], open)).toEqual([0, 400])
  expect(rangeOf([100, 1000], whole)).toEqual([100, 1000])
  const [unknown] = bandsOf({})
  expect(rangeOf(boundsOf(unknown, 10), unknown)).toEqual([0, 0, -1])
})

test('a range that was chosen before comes out of the filter as it went in', () => {
  for (const range of [
    [100, 500, -1],
    [100, 500],
  ])
    expect(rangeOf(thumbsOf(range, 50), open)).toEqual(range)
})

test.each([
  ['an untouched band keeps its bounds', [88, 988], [88, 1000], [88, 1000]],
  ['prices chosen before stay between two steps', [88, 288], [100, 300], [100, 300]],
  ['a thumb that is drawn follows', [88, 538], [88, 1000], [88, 538]],
  ['at the end it means the end', [88, 988], [88, 538], [88, 1000]],
])('%s', (_, moved, before, thumbs) => {
  expect(movedThumbs(moved, before, [88, 1000], 50)).toEqual(thumbs)
})
