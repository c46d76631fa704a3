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
      ifLost: { about: 'card 1', guess: '卡片可能已经添加成功', look },
    })
    layers.modals[0]?.settle({ confirm: true, cancel: false })
    await vi.advanceTimersByTimeAsync(0)
    expect(look).toHaveBeenCalledTimes(offers)
  },
)

test('a lost answer is looked for at once, and before a second try, on another page too', async () => {
  const request = vi.fn(() => Promise.reject<string>(undefined))
  const check = vi.fn((): Promise<string | undefined> => Promise.resolve(undefined))
  const once = { about: 'prize 7', guess: '奖品可能已经核销', check }
  const send = () => submission().send(request, { ifLost: once })
  const asked = () => [request.mock.calls.length, check.mock.calls.length]
  await send()
  expect([...asked(), layers.toast?.title]).toEqual([1, 1, '没有收到结果，请再试一次确认'])

  // Not there yet: it is sent again, and again nobody answers.
  await send()
  expect(asked()).toEqual([2, 3])
  // The question itself gets no answer: nothing is sent.
  check.mockRejectedValueOnce(undefined)
  await send()
  expect(asked()).toEqual([2, 4])
  check.mockResolvedValueOnce('used')
  expect([await send(), ...asked()]).toEqual(['used', 2, 5])

  check.mockResolvedValueOnce('used')
  expect([await send(), ...asked()]).toEqual(['used', 3, 6])
  request.mockResolvedValueOnce('sent')
  expect([await send(), ...asked()]).toEqual(['sent', 4, 6])
})

test('a refusal after a lost answer is explained: the first try may have worked', async () => {
  const answers = [undefined, { code: 0, msg: '已经领取过了' }, { code: 0, msg: '已经领取过了' }]
  const ifLost = { about: 'prize 8', guess: '奖品可能已经核销', mayRepeat: true }
  const told = () => layers.modals.map(({ content }) => content)
  for (const [times, answer] of answers.entries()) {
    await submission().send(() => Promise.reject(answer), { ifLost })
    expect(told()).toEqual(times === 1 ? ['上一次没有收到结果，奖品可能已经核销。'] : [])
    layers.modals[0]?.settle({ confirm: true, cancel: false })
  }
})

test('without a question that tells, the person chooses between a look and another try', async () => {
  const look = vi.fn()
  const request = vi.fn(() => Promise.reject<string>(undefined))
  const send = () =>
    submission().send(request, { ifLost: { about: 'card 2', guess: '卡片可能已经购买成功', look } })
  const answer = async (confirm: boolean) => {
    layers.modals[0].settle({ confirm, cancel: !confirm })
    await vi.advanceTimersByTimeAsync(0)
  }
  await send()
  await answer(false)
  const second = send()
  await answer(true)
  await second
  expect([look.mock.calls.length, request.mock.calls.length]).toEqual([1, 1])
  request.mockResolvedValueOnce('sent')
  expect(await send()).toBe('sent')
})
