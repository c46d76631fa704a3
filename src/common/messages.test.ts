import { expect, test } from 'vitest'
import { wordsAfter } from './messages'

test.each([
  ['评价已提交，审核后展示', '评价已提交，审核后展示'],
  ['success', '评价成功'],
  ['Success', '评价成功'],
  ['ok', '评价成功'],
  ['请求成功', '评价成功'],
  ['', '评价成功'],
  [null, '评价成功'],
])('after the answer %j people read "%s"', (msg, words) => {
  expect(wordsAfter({ msg }, '评价成功')).toBe(words)
})
