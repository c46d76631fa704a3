import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { invitation } from './invitation'

beforeEach(() => {
  vi.useFakeTimers()
})

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const WAITING = { code: 1, data: '' }
const ACCEPTED = { code: 1, data: { avatarUrl: 'a.png' } }

/** Opens an invitation. `after` lets time pass, and gives the codes that the back end was asked about meanwhile. */
const openPage = async () => {
  const asked: string[] = []
  const back = { next: async (): Promise<unknown> => WAITING }
  let count = 0
  vi.spyOn(app, '_getP').mockImplementation((async (route: string, { code }: { code: string }) => {
    if (route.endsWith('addQrcode')) return { code: 1, data: { code: `c${++count}`, qrcode: `q${count}` } }
    asked.push(code)
    return back.next()
  }) as never)
  const onAccepted = vi.fn()
  const invited = invitation()
  const open = () => invited.open('2', onAccepted)
  const after = async (milliseconds: number) => {
    await vi.advanceTimersByTimeAsync(milliseconds)
    return asked.splice(0)
  }
  invited.show()
  await open()
  return { invited, back, open, after, onAccepted }
}

test('whoever accepts while the phone is locked is noticed when it wakes, also after a lost answer', async () => {
  const { invited, back, after, onAccepted } = await openPage()
  expect(await after(650)).toEqual(['c1', 'c1'])
  back.next = () => Promise.reject(undefined)
  expect(await after(300)).toEqual(['c1'])
  invited.hide()
  expect(await after(60_000)).toEqual([])
  back.next = async () => ACCEPTED
  invited.show()
  expect(await after(60_000)).toEqual(['c1'])
  expect(onAccepted.mock.calls).toEqual([['c1', 'a.png']])
  expect(invited.isOpen).toBe(false)
})

test('whoever has to log in again goes on waiting for the same person', async () => {
  const { invited, back, after } = await openPage()
  back.next = () => Promise.reject({ code: -1 })
  expect(await after(60_000)).toEqual(['c1'])
  invited.hide()
  back.next = async () => ACCEPTED
  invited.show()
  expect(await after(0)).toEqual(['c1'])
})

test('a new code ends the wait for the old one, and a refusal every wait', async () => {
  const { invited, back, open, after, onAccepted } = await openPage()
  let accept = (_answer: unknown) => {}
  back.next = () => new Promise((resolve) => (accept = resolve))
  await after(300)
  invited.close()
  const opened = open()
  expect(invited.qrcode, 'the next clerk scans the last one’s').toBe('')
  await opened
  expect(invited.qrcode).toBe('q2')
  accept(ACCEPTED)
  back.next = async () => WAITING
  expect(await after(650)).toEqual(['c2', 'c2'])
  back.next = () => Promise.reject({ code: 0, msg: '邀请已失效' })
  await after(300)
  invited.hide()
  invited.show()
  expect(await after(60_000)).toEqual([])
  expect(onAccepted).not.toHaveBeenCalled()
})
