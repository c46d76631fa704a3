import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { layers } from '@/platform/dialogs'
import { pushPage, startPages, stopPages } from '@/platform/pages'
import { submission } from './submission'

beforeEach(() => {
  vi.useFakeTimers()
  startPages()
})

afterEach(() => {
  stopPages()
  vi.useRealTimers()
})

test('a double tap sends once, and the way on waits for the toast and for its page', async () => {
  const saving = submission()
  const request = vi.fn(() => Promise.resolve('kept'))
  const then = vi.fn()
  const send = () => saving.send(request, { done: '保存成功', then })
  const first = send()
  expect(await send()).toBe(undefined)
  await vi.advanceTimersByTimeAsync(1000)
  expect([request.mock.calls.length, then.mock.calls, layers.toast?.title]).toEqual([1, [], '保存成功'])
  await vi.advanceTimersByTimeAsync(1000)
  expect([await first, then.mock.calls, saving.busy]).toEqual(['kept', [['kept']], false])

  send()
  pushPage('pages/subPages/goods/index/index')
  await vi.advanceTimersByTimeAsync(2000)
  expect(then).toHaveBeenCalledTimes(1)
})

test('after a lost connection the person is told and can try again', async () => {
  const saving = submission()
  const answer = await saving.send(() => Promise.reject(undefined), { done: '保存成功' })
  expect([answer, saving.busy, layers.loading, layers.toast?.title]).toEqual([
    undefined,
    false,
    null,
    '暂时连不上服务，请稍后再试',
  ])
})

test.each([
  ['a lost answer', 1, undefined],
  ['a refusal', 0, { code: 0, msg: '该激活码已被使用' }],
])(
  'after %s of what works only once, the way to its outcome is offered %i times',
  async (_, offers, failure) => {
    const look = vi.fn()
    await submission().send(() => Promise.reject(failure), {
      ifLost: { guess: '卡片可能已经添加成功', look },
    })
    layers.modals[0]?.settle({ confirm: true, cancel: false })
    await vi.advanceTimersByTimeAsync(0)
    expect(look).toHaveBeenCalledTimes(offers)
  },
)
