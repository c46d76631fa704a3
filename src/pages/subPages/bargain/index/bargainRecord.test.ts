/*
 * Drives bargainRecord through its calls with the requests held open, so that the test decides in
 * which order the answers arrive. Requests wait in one list in the order they were sent, and a
 * place in that list picks the one to answer. What is checked is when `disabled` falls back to
 * false after a cut.
 */
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { bargainRecord } from './bargainRecord'

const REFUSED = { code: 0, msg: '您已经帮好友砍过了' }

/** Every request waits until the test answers it. */
const setUp = () => {
  const waiting: { resolve: (answer: unknown) => void; reject: (failure: unknown) => void }[] = []
  vi.spyOn(app, '_getP').mockImplementation(
    () => new Promise<never>((resolve, reject) => waiting.push({ resolve: resolve as () => void, reject })),
  )
  const answer = async (place: number, data: object) => {
    waiting[place].resolve({ code: 1, data })
    // A timer runs after the pending promise callbacks, so the record has taken the answer in
    // before the test goes on.
    await new Promise((done) => setTimeout(done))
  }
  return { bargain: bargainRecord(() => ({ group_id: '7' })), waiting, answer }
}

test('after a cut only a bargain that was asked for later lets another one go out', async () => {
  const { bargain, answer } = setUp()
  bargain.refresh()
  const cut = bargain.cut()
  bargain.refresh()
  await answer(0, { is_help: 2 })
  await answer(1, { money: '3.00' })
  await cut
  // This is question 2, while the cut's end set `knowing` to 3, so the answer can't free the
  // button. The next refresh is question 3 and does.
  await answer(2, { is_help: 2 })
  expect(bargain.disabled).toBe(true)
  bargain.refresh()
  await answer(3, { is_help: 1 })
  expect([bargain.disabled, bargain.value]).toEqual([false, { is_help: 1 }])
})

test('a refused cut rests, a lost one may be looked after', async () => {
  const { bargain, waiting } = setUp()
  const refused = bargain.cut()
  waiting[0].reject(REFUSED)
  await expect(refused).rejects.toBe(REFUSED)
  expect(bargain.disabled).toBe(true)
  const lost = bargain.cut()
  waiting[1].reject(undefined)
  await expect(lost).rejects.toBeUndefined()
  expect(bargain.disabled).toBe(false)
})
