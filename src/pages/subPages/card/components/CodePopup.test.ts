/*
 * Takes the popup through showing a code, asking for its state and closing, with fake timers and
 * mocked requests. Tests hold answers back and give them late or out of order, to see that one
 * card's answers don't disturb another's code.
 */
import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { layers } from '@/platform/dialogs'
import { fetchWriteOffCode, fetchWriteOffState, type WriteOffState } from '../api'
import CodePicture from './CodePicture.vue'
import CodePopup from './CodePopup.vue'

// Vitest lifts this above the imports, so the popup gets the mocked functions too.
vi.mock('../api')

/** Answers that a test gives when it likes. */
const later = <Value>() => {
  // Resolvers are kept in the order of asking, so `answers[1]` can settle before `answers[0]`.
  const answers: ((value: Value) => void)[] = []
  return { answers, ask: () => new Promise<Value>((resolve) => answers.push(resolve)) }
}

const open = async (popup: ReturnType<typeof mountPopup>, id: number) => {
  // Hiding first makes `show` change at each opening, also when the popup is already open.
  await popup.setProps({ show: false })
  await popup.setProps({ show: true, card: { id } })
}

/**
 * The stub renders its slot; otherwise the shallow mount would leave out the `CodePicture` inside.
 */
const mountPopup = () =>
  shallowMount(CodePopup, { global: { stubs: { BottomSheet: { template: '<div><slot /></div>' } } } })

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(fetchWriteOffCode).mockImplementation((id) =>
    Promise.resolve({ index: `i${id}`, qrimg: `q${id}` }),
  )
  // The reset also clears the calls counted so far, which the last test relies on.
  vi.mocked(fetchWriteOffState).mockReset().mockResolvedValue({ bool: false })
})
afterEach(() => void vi.useRealTimers())

test('the code of a card that was shown before never stands under another', async () => {
  const { answers, ask } = later<{ index: string; qrimg: string }>()
  vi.mocked(fetchWriteOffCode).mockImplementation(ask)
  const popup = mountPopup()
  await open(popup, 1)
  await open(popup, 2)
  answers[1]({ index: 'i2', qrimg: 'q2' })
  answers[0]({ index: 'i1', qrimg: 'q1' })
  await flushPromises()
  expect(popup.getComponent(CodePicture).props('src')).toBe('q2')
})

test('each use is told once, and a late answer closes no other code', async () => {
  const { answers, ask } = later<WriteOffState>()
  vi.mocked(fetchWriteOffState).mockImplementation(ask)
  const popup = mountPopup()
  await open(popup, 1)
  await vi.advanceTimersByTimeAsync(4000)
  await open(popup, 2)
  // Both questions, 2 seconds apart, belong to card 1. Their two answers tell one use, and card
  // 2's popup stays open.
  expect(answers).toHaveLength(2)
  for (const answer of answers) answer({ bool: true, number: 2 })
  await flushPromises()
  expect([popup.emitted('used'), popup.emitted('close')]).toEqual([[[2]], undefined])

  await vi.advanceTimersByTimeAsync(2000)
  answers[2]({ bool: 1, number: 1 })
  await flushPromises()
  expect([popup.emitted('used'), popup.emitted('close')]).toEqual([[[2], [1]], [[]]])
})

test('nothing is asked while a message waits to be read, or after the popup has closed', async () => {
  const popup = mountPopup()
  await open(popup, 1)
  layers.modals.push({ id: 1, settle: () => undefined })
  await vi.advanceTimersByTimeAsync(6000)
  expect(fetchWriteOffState).not.toHaveBeenCalled()
  // `layers` is shared by the whole module, so the message is taken out of the same array.
  layers.modals.length = 0
  await vi.advanceTimersByTimeAsync(2000)
  await popup.setProps({ show: false })
  await vi.advanceTimersByTimeAsync(6000)
  expect(fetchWriteOffState).toHaveBeenCalledTimes(1)
})
