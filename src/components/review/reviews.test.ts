import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as requests from '@/common/requests'
import { likeInList, listReplies, singleReply, type Review } from './reviews'

const REPLIES = [{ reply_content: '谢谢' }, null, { reply_content: '欢迎再来' }]

test.each<[Partial<Review>, string[], string[]]>([
  [{ comment_reply: REPLIES, reply_content: '' }, ['谢谢', '欢迎再来'], []],
  [{ comment_reply: REPLIES, reply_content: '多谢支持' }, ['谢谢', '欢迎再来'], ['多谢支持']],
  [{ comment_reply: REPLIES, reply_content: 1 }, ['谢谢', '欢迎再来'], ['谢谢']],
  [{ comment_reply: '谢谢', reply_content: [{}] }, [], ['谢谢']],
  [{ comment_reply: null, reply_content: [] }, [], []],
])('the merchant wrote %j', (given, inList, alone) => {
  const review = { comment_id: 1, ...given }
  expect([listReplies(review), singleReply(review)]).toEqual([inList, alone])
})

beforeEach(() => {
  vi.useFakeTimers()
})

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a double tap likes once, whatever the answer looks like; a later tap takes it back', async () => {
  const answers = ['2', 1]
  const get = vi.spyOn(requests, 'getP').mockImplementation(async () => ({ code: 1, data: answers.shift() }))
  const review: Review = { comment_id: 7, total_comment: '12', is_fabulous: '0' }
  const like = () => likeInList(7, { rows: [review], askedAt: 0 })
  await like()
  await like()
  expect([get.mock.calls.length, review.total_comment, review.is_fabulous]).toEqual([1, 13, 1])
  await vi.advanceTimersByTimeAsync(500)
  await like()
  expect([review.total_comment, review.is_fabulous]).toEqual([12, 0])
})

test('a list that came anew with the like counts it no second time', async () => {
  const old: Review = { comment_id: 8, total_comment: 0 }
  const fresh: Review = { comment_id: 8, total_comment: 1, is_fabulous: 1 }
  const list = { rows: [old], askedAt: 0 }
  vi.spyOn(requests, 'getP').mockImplementation(async () => {
    list.rows = [fresh]
    return { code: 1, data: 2 }
  })
  await likeInList(8, list)
  expect(fresh.total_comment).toBe(1)
})

test('a like without an answer shows as it stands, and the next tap takes nothing back before', async () => {
  const likes = new Set<unknown>()
  let isReachable = false
  vi.spyOn(requests, 'getP').mockImplementation(async (route) => {
    if (route === 'Comment/fabulous') {
      if (!likes.delete(9)) likes.add(9)
      throw undefined
    }
    if (!isReachable) throw undefined
    return { code: 1, data: { comment_id: 9, fabulous_id: likes.has(9) ? 31 : '' } }
  })
  const review: Review = { comment_id: 9, total_comment: 3, is_fabulous: 0 }
  const tap = async () => {
    await likeInList(9, { rows: [review], askedAt: 0 })
    await vi.advanceTimersByTimeAsync(500)
  }
  await tap()
  expect(review.is_fabulous).toBe(0)
  isReachable = true
  await tap()
  expect([likes.size, review.is_fabulous, review.total_comment]).toEqual([1, 1, 4])
})
