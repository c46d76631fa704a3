import { expect, test } from 'vitest'
import { layers } from '@/platform/dialogs'
import { purse } from './purse'

const ANSWER = { code: 1, data: null }
const withdrawals: [string, () => Promise<typeof ANSWER>, boolean][] = [
  ['a success', () => Promise.resolve(ANSWER), true],
  ['a lost answer', () => Promise.reject(undefined), true],
  ['a timeout behind the back end', () => Promise.reject({ code: 0, msg: 'timeout' }), true],
  ['a refusal', () => Promise.reject({ code: 0, msg: '余额不足' }), false],
]

test.each(withdrawals)(
  'after %s the next one waits for new amounts, unless nothing was done',
  async (_, request, waits) => {
    layers.modals.length = 0
    const answers: ((balance: number) => void)[] = []
    const money = purse((_balance: number) => undefined)
    money.use(() => new Promise((resolve) => answers.push(resolve)))
    const first = money.list.refresh()
    answers[0](100)
    await first

    // Asked for before the withdrawal, and late.
    money.list.refresh()
    const sending = money.withdraw(request, { done: () => undefined })
    await new Promise((resolve) => setTimeout(resolve))
    answers[1](100)
    await new Promise((resolve) => setTimeout(resolve))
    expect(money.busy).toBe(waits)
    answers[2]?.(40)
    await sending
    expect(money).toMatchObject({ busy: false, reply: waits ? 40 : 100 })
  },
)
