import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { layers } from '@/platform/dialogs'
import { startPages, stopPages } from '@/platform/pages'
import { purse } from './purse'

beforeEach(() => {
  vi.useFakeTimers()
  startPages()
})

afterEach(() => {
  stopPages()
  layers.modals.length = 0
  vi.useRealTimers()
})

const openPurse = async () => {
  const money = purse<number>()
  money.use('balance', () => Promise.resolve(100))
  await money.refresh()
  vi.advanceTimersByTime(1000)
  return money
}

const ANSWER = { code: 1, data: null }

test('nobody withdraws while another page does, nor by amounts from before', async () => {
  const [here, there] = [await openPurse(), await openPurse()]
  const request = vi.fn(
    () => new Promise<typeof ANSWER>((resolve) => setTimeout(() => resolve(ANSWER), 3000)),
  )
  const sending = here.withdraw(request, { done: () => undefined })
  await vi.advanceTimersByTimeAsync(1000)
  await there.withdraw(request, { done: () => undefined })
  expect(layers.toast?.title).toBe('上一次提交还在处理，请稍候')
  await vi.advanceTimersByTimeAsync(3000)
  await sending
  expect([await there.isReady(), layers.toast?.title]).toEqual([false, '已更新，请核对'])
  expect([await there.isReady(), request.mock.calls.length]).toEqual([true, 1])
})

test('a withdrawal that timed out behind the back end is not sent again unasked', async () => {
  const money = await openPurse()
  const request = vi.fn(() => Promise.reject({ code: 0, msg: 'connect timeout' }))
  const withdraw = () => money.withdraw(request, { done: () => undefined })
  await withdraw()
  expect(layers.modals.map(({ content }) => content)).toEqual([expect.stringContaining('可能已经提现成功')])
  layers.modals.length = 0
  withdraw()
  await vi.advanceTimersByTimeAsync(0)
  expect([request.mock.calls.length, layers.modals[0]?.content]).toEqual([
    1,
    expect.stringContaining('上一次没有收到结果'),
  ])
})

test('whoever looks at another app keeps his place among the movements', async () => {
  const money = purse<number[], number>((data) => ({ data, last_page: 3 }))
  let first = 1
  money.use('balance', async (page) => [0, 1].map((row) => first + page * 2 - 2 + row))
  await money.refresh()
  await money.list.more()
  first = 0
  await money.refresh()
  expect([money.list.rows, money.reply, money.list.finished]).toEqual([[0, 1, 2, 3], [0, 1], false])
})

test.each([
  ['a lost answer', undefined, '可能已经提现成功'],
  ['a refusal', { code: 0, msg: '提现申请已超时' }, '提现申请已超时'],
])('after %s the person hears of it', async (_, failure, told) => {
  const money = await openPurse()
  await money.withdraw(() => Promise.reject(failure), { done: () => undefined })
  expect([layers.modals.length, layers.modals[0].content]).toEqual([1, expect.stringContaining(told)])
})
