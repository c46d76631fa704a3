import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { layers } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { showError } from '../messages'
import {
  Attempt,
  awaitedIn,
  beforeArrivals,
  beforeReading,
  isInDoubt,
  mayBegin,
  type Arrival,
  type Matter,
} from '.'

/** A record whose content the back end changes. */
const shownRecord = () => {
  const record = {
    askedAt: Date.now(),
    isOver: false as boolean | undefined,
    isReachable: true,
    refusal: '',
    reads: 0,
    async refresh() {
      const askedAt = Date.now()
      record.reads += 1
      await Promise.resolve()
      if (record.isReachable) record.askedAt = askedAt
    },
  }
  return record
}

let record = shownRecord()
const matter = (given: Partial<Matter> = {}): Matter => ({
  name: 'order 12',
  guess: '订单可能已经付款',
  record,
  isOver: () => record.isOver,
  ...given,
})

/** What the next tap does: goes on, or says why not. */
const tap = async (given?: Partial<Matter>, answer?: { confirm: boolean }) => {
  layers.toast = null
  const goesOn = mayBegin(matter(given))
  await vi.advanceTimersByTimeAsync(0)
  const question = layers.modals[0]?.content
  if (answer) layers.modals[0]?.settle({ ...answer, cancel: !answer.confirm })
  else layers.modals.splice(0)
  if (question && !answer) return question
  return (await goesOn) || (layers as { toast: null | { title: string } }).toast?.title || ''
}

beforeEach(() => {
  vi.useFakeTimers()
  storage.clear()
  storage.set('user_id', 1)
  record = shownRecord()
  vi.advanceTimersByTime(1000)
})

afterEach(() => {
  vi.useRealTimers()
  layers.modals.length = 0
})

const later = (seconds: number) => vi.advanceTimersByTime(seconds * 1000)

test('while a request is on its way nothing else is sent, for a minute at most and for this person only', async () => {
  const attempt = new Attempt(matter())
  later(1)
  expect(await tap()).toBe('上一次提交还在处理，请稍候')
  storage.set('user_id', 2)
  expect(await tap()).toBe(true)
  storage.set('user_id', 1)
  later(60)
  expect(await tap()).toBe('已更新，请核对')
  attempt.end()
  expect(await tap()).toBe(true)
})

test('a try whose film uploads for minutes is under way, and its answer has a minute from then on', async () => {
  let finish = () => {}
  const attempt = new Attempt(matter())
  const prepared = attempt.prepare(() => new Promise<void>((resolve) => (finish = resolve)))
  later(300)
  expect(await tap()).toBe('上一次提交还在处理，请稍候')
  finish()
  await prepared
  later(59)
  expect(await tap()).toBe('上一次提交还在处理，请稍候')
  later(1)
  expect(await tap()).toBe('已更新，请核对')
  attempt.end()
})

test('after a success a page with older figures shows the new ones first', async () => {
  const attempt = new Attempt(matter())
  later(1)
  attempt.succeed(true)
  expect(await tap()).toBe('已更新，请核对')
  expect(await tap()).toBe(true)
})

test('what costs money is asked about until the record no longer offers it', async () => {
  const costly = { isCostly: true }
  new Attempt(matter(costly)).doubt()
  later(1)
  expect(await tap(costly)).toContain('上一次没有收到结果，订单可能已经付款')
  expect(await tap(costly, { confirm: true })).toBe('')
  // A record with holes proves nothing, nor does one that can't be read.
  record.isOver = undefined
  expect(await tap(costly)).toContain('上一次没有收到结果')
  record.isReachable = false
  expect(await tap(costly)).toContain('上一次没有收到结果')
  Object.assign(record, { isReachable: true, isOver: true })
  expect(await tap(costly)).toBe('已更新，请核对')
  expect(await tap(costly)).toBe(true)
})

test('whoever wants to try again, and then changes his mind, is asked again later', async () => {
  const costly = { isCostly: true }
  new Attempt(matter(costly)).doubt()
  expect([await tap(costly, { confirm: false }), await tap(costly)]).toEqual([true, true])
  later(60)
  expect(await tap(costly)).toContain('上一次没有收到结果')
})

test('a payment that may have worked holds back cancelling, and no other button', async () => {
  new Attempt(matter({ isCostly: true })).doubt()
  later(1)
  expect([isInDoubt(matter()), await tap()]).toEqual([false, true])
  expect(await tap({ isCancelling: true })).toBe('支付确认中')
  later(300)
  expect(await tap({ isCancelling: true })).toContain('上一次没有收到结果')
})

test('nobody is refused before the back end has asked for the money', async () => {
  new Attempt(matter({ isCostly: true })).doubt()
  later(1)
  const check = async () => (record.isOver = true)
  expect(await tap({ isCancelling: true, check })).toBe('已更新，请核对')
})

test('before anybody is asked about a payment, also after a restart, the back end looks for the money', async () => {
  new Attempt(matter({ isCostly: true })).handOver(77)
  vi.resetModules()
  const restarted = await import('.')
  const { layers: shown } = await import('@/platform/dialogs')
  const bill = { isCostly: true, record: undefined, look: vi.fn(), check: vi.fn(async () => undefined) }
  restarted.mayBegin(matter(bill))
  await vi.advanceTimersByTimeAsync(0)
  expect([bill.check.mock.calls, shown.modals.length]).toEqual([[[77]], 1])
  // He has paid while he read the question.
  shown.modals[0].settle({ confirm: true, cancel: false })
  await vi.advanceTimersByTimeAsync(0)
  expect([bill.check.mock.calls.length, bill.look.mock.calls.length]).toEqual([2, 1])
})

test('who may have paid at a provider, where no page shows it, is told to look there', async () => {
  const bill = { isCostly: true, record: undefined, isOver: undefined, look: vi.fn(), isBilledOutside: true }
  const first = new Attempt(matter(bill))
  first.doubt()
  expect(await tap(bill)).toContain('请先查看')
  first.handOver(77)
  expect(await tap(bill)).toContain('请在微信或支付宝的账单中查看是否已付款')
  await tap(bill, { confirm: true })
  expect(bill.look).not.toHaveBeenCalled()
  expect(await tap(bill, { confirm: false })).toBe(true)
})

test.each([
  ['paid', true, ['上一次支付已经成功']],
  ['called off', false, ['上一次没有收到结果，订单可能已经付款。请先查看，以免重复。']],
])('whoever is asked about an order that turns out to be %s reads what is so', async (_, isPaid, words) => {
  const costly = matter({ isCostly: true })
  new Attempt(costly).doubt()
  const goesOn = mayBegin(costly)
  await vi.advanceTimersByTimeAsync(0)
  beforeReading()('order 12', true, isPaid)
  expect(layers.modals.map(({ content }) => content)).toEqual(words)
  if (isPaid) expect(await goesOn).toBe(false)
})

test.each(['refused', 'lost'])(
  'a payment stays in doubt when the order is then cancelled, and that is %s',
  async (end) => {
    new Attempt(matter({ isCostly: true })).doubt()
    later(300)
    const cancelling = { isCancelling: true, guess: '订单可能已经取消' }
    expect(await tap(cancelling, { confirm: false })).toBe(true)
    const attempt = new Attempt(matter(cancelling))
    if (end === 'refused') attempt.refuse({ code: 0 })
    else await attempt.lose(true)
    expect(layers.modals).toEqual([])
    expect(await tap({ isCostly: true })).toContain('上一次没有收到结果，订单可能已经付款')
  },
)

test('a paid order waits for its confirmation, and is asked about when that takes too long', async () => {
  const costly = { isCostly: true }
  new Attempt(matter(costly)).confirm()
  later(1)
  expect([await tap(costly), record.reads]).toEqual(['支付确认中', 1])
  later(300)
  expect(await tap(costly)).toMatch(/^上一次支付已经成功/)
  // Whoever knows that may pay all the same.
  expect(await tap(costly, { confirm: false })).toBe(true)
  expect(new Attempt(matter(costly)).isPaidBefore).toBe(false)
})

test('a payment that arrived unseen is told of once, where no record shows it', async () => {
  const bill = { isCostly: true, isOver: undefined }
  const attempt = new Attempt(matter(bill))
  attempt.doubt()
  attempt.confirm(false)
  expect(await tap(bill)).toBe('上一次支付已经成功。请先查看，以免重复。')
  await tap(bill, { confirm: true })
  expect(await tap(bill)).toBe(true)
})

/** Paid for, and there only later. */
const card = (given: Partial<Arrival> = {}) => ({
  isCostly: true,
  isRepeatable: true,
  record: undefined,
  isOver: undefined,
  arrival: { list: 'cards' as const, id: 11, ...given },
})
const awaited = () => awaitedIn({ askedAt: 1 }, 'cards').length

test.each([
  ['from the balance', (attempt: Attempt) => attempt.succeed(true)],
  ['at a provider', (attempt: Attempt) => attempt.confirm()],
])('what was paid %s is asked about once, and announced until it has come', async (_, pay) => {
  pay(new Attempt(matter(card())))
  expect(await tap(card())).toBe('上一次支付已经成功，稍后到账。请先查看，以免重复。')
  await tap(card(), { confirm: true })
  expect([await tap(card()), awaited()]).toEqual([true, 1])
  beforeArrivals('cards')((id) => id === 12)
  expect(awaited()).toBe(1)
  beforeArrivals('cards')((id) => id === 11)
  expect(awaited()).toBe(0)
})

test('whoever has got it meanwhile, or had one before, buys the next one without a question', async () => {
  const read = async () => beforeArrivals('cards')(() => true)
  for (const count of [1, 2, 3]) {
    expect([count, await tap(card({ read }))]).toEqual([count, true])
    new Attempt(matter(card({ read }))).succeed(true)
  }
})

test('a payment for what begins in a month is remembered until then, any other for a day', async () => {
  const day = 24 * 3600
  const from = Date.now() + 30 * day * 1000
  new Attempt(matter(card({ from: () => from }))).succeed(true)
  new Attempt(matter({ ...card({ id: 12 }), name: 'another card' })).succeed(true)
  expect(awaited()).toBe(2)
  later(2 * day)
  expect(awaited()).toBe(1)
  expect(await tap(card())).toMatch(/自 \d{4}-\d\d-\d\d 起生效/)
  later(28 * day)
  expect(awaited()).toBe(0)
})

test('after a restart nobody knows what has become of a request', async () => {
  new Attempt(matter({ isCostly: true }))
  vi.resetModules()
  const restarted = await import('.')
  const { layers: shown } = await import('@/platform/dialogs')
  restarted.mayBegin(matter({ isCostly: true }))
  await vi.advanceTimersByTimeAsync(0)
  expect(shown.modals[0]?.content).toContain('上一次没有收到结果')
})

test('whoever is refused reads first that his own try may have worked, in the same dialog', async () => {
  const bought = { record: undefined, look: vi.fn() }
  new Attempt(matter(bought)).doubt()
  expect(await tap(bought, { confirm: false })).toBe(true)
  const second = new Attempt(matter(bought))
  const leave = vi.fn()
  showError('订单已支付', leave)
  second.refuse({ code: 0, msg: '订单已支付' })
  expect(layers.modals.map(({ content }) => content)).toEqual([
    '上一次没有收到结果，订单可能已经付款。\n订单已支付',
  ])
  layers.modals[0].settle({ confirm: true, cancel: false })
  await vi.advanceTimersByTimeAsync(0)
  expect([leave.mock.calls.length, bought.look.mock.calls.length, layers.modals.length]).toEqual([1, 1, 0])
})

test('where the record is refused after a lost answer, people read that too in one dialog, and no toast', async () => {
  const attempt = new Attempt(matter())
  Object.assign(record, { isReachable: false, refusal: '订单不存在' })
  const read = () => {
    const words = layers.modals.map(({ content }) => content)
    layers.modals.length = 0
    return [...words, layers.toast]
  }
  showError(record.refusal)
  await attempt.lose(true)
  expect(read()).toEqual(['暂时没有收到结果，订单可能已经付款，请先查看再决定是否重试。\n订单不存在', null])
  later(1)
  showError(record.refusal)
  expect(await mayBegin(matter())).toBe(false)
  expect(read()).toEqual(['上一次没有收到结果，订单可能已经付款。\n订单不存在', null])
})

test('a refusal of what was sent again is explained, once', async () => {
  const look = vi.fn()
  const bought = { record: undefined, look }
  new Attempt(matter(bought)).doubt()
  expect(await tap(bought, { confirm: false })).toBe(true)
  new Attempt(matter(bought)).refuse()
  expect(layers.modals[0].content).toBe('上一次没有收到结果，订单可能已经付款。')
  layers.modals.length = 0
  new Attempt(matter(bought)).refuse()
  expect(layers.modals).toEqual([])
})

test.each([
  ['a login that has run out', { code: -1 }, 1],
  ['a refusal that somebody else would read', { code: 0 }, 2],
])('%s says nothing of the first try', async (_, answer, reader) => {
  const bought = { record: undefined }
  new Attempt(matter(bought)).doubt()
  expect(await tap(bought, { confirm: false })).toBe(true)
  const attempt = new Attempt(matter(bought))
  storage.set('user_id', reader)
  attempt.refuse(answer)
  expect(layers.modals).toEqual([])
  storage.set('user_id', 1)
  expect(await tap(bought)).toContain('上一次没有收到结果')
})

/** How the second payment ends, while nobody knows yet what has become of the first. */
const SECOND_ENDS: Record<string, (second: Attempt) => unknown> = {
  'is refused': (second) => second.refuse({ code: 0 }),
  'is called off': (second) => (second.handOver(), second.end()),
  'stays without an answer': (second) => second.doubt(),
  'is undecided': (second) => second.handOver(),
  'is paid': (second) => (second.handOver(), second.confirm()),
  'is paid from the balance': (second) => second.succeed(true),
}

/** What is heard of the first one, before or after that. */
const NEWS: [isBefore: boolean, tell: (first: Attempt) => unknown][] = [
  [true, () => undefined],
  [true, (first) => first.confirm(false)],
  [false, (first) => first.confirm(false)],
  [true, (first) => first.end(false)],
  [false, (first) => first.end(false)],
]

/** What the next tap hears; "twice" and "told" stand for what was said of the first payment before. */
test.each([
  ['a bill', 'is refused', ['doubt', 'told free', 'paid', 'free', 'free']],
  ['a bill', 'is called off', ['doubt', 'free', 'paid', 'free', 'free']],
  ['a bill', 'stays without an answer', ['doubt', 'paid', 'paid', 'doubt', 'doubt']],
  ['a bill', 'is undecided', ['doubt', 'paid', 'paid', 'doubt', 'doubt']],
  ['a bill', 'is paid', ['free', 'twice free', 'twice free', 'free', 'free']],
  ['a bill', 'is paid from the balance', ['free', 'twice free', 'twice free', 'free', 'free']],
  // Until its record knows.
  ['an order', 'is refused', ['doubt', 'told paid', 'paid', 'free', 'free']],
  ['an order', 'is called off', ['doubt', 'paid', 'paid', 'free', 'free']],
  ['an order', 'stays without an answer', ['doubt', 'paid', 'paid', 'doubt', 'doubt']],
  ['an order', 'is undecided', ['doubt', 'paid', 'paid', 'doubt', 'doubt']],
  ['an order', 'is paid', ['paid', 'twice paid', 'twice paid', 'paid', 'paid']],
])('%s is paid for a second time, which %s', async (name, end, expected) => {
  const costly = { name, isCostly: true, ...(name === 'a bill' && { isOver: undefined, record: undefined }) }
  const heard: string[] = []
  for (const [isBefore, tell] of NEWS) {
    storage.remove('openMatters')
    const first = new Attempt(matter(costly))
    first.handOver()
    later(301)
    expect(await tap(costly, { confirm: false })).toBe(true)
    const second = new Attempt(matter(costly))
    if (isBefore) tell(first)
    SECOND_ENDS[end](second)
    if (!isBefore) tell(first)
    const told = layers.modals.map(({ content = '' }) =>
      content.includes('两次') ? 'twice ' : content === '上一次支付已经成功' ? 'told ' : '',
    )
    layers.modals.length = 0
    later(301)
    const next = String(await tap(costly))
    const state = next.includes('没有收到结果') ? 'doubt' : next.includes('已经成功') ? 'paid' : 'free'
    heard.push(told.join('') + state)
  }
  expect(heard).toEqual(expected)
})

test.each([
  ['is refused', '上一次没有收到结果'],
  ['is paid', true],
])(
  'a third payment that %s leaves what is known of the first, though the second was called off',
  async (end, next) => {
    const bill = { isCostly: true, isOver: undefined, record: undefined }
    const tries: Attempt[] = []
    for (let count = 0; count < 3; count += 1) {
      expect(await tap(bill, { confirm: false })).toBe(true)
      tries.push(new Attempt(matter(bill)))
      tries[count].handOver()
    }
    const [first, second, third] = tries
    second.end(false)
    SECOND_ENDS[end](third)
    layers.modals.length = 0
    later(61)
    const heard = await tap(bill)
    expect(heard).toEqual(next === true ? next : expect.stringContaining(String(next)))
    first.confirm(false)
    expect(layers.modals.map(({ content }) => content)).toEqual(
      next === true ? ['上一次支付已经成功，共付款两次，请核对'] : [],
    )
  },
)

/** Payments of one bill that were begun one after another, each without an answer of the provider so far. */
const payAgain = async (times: number) => {
  const bill = matter({ isCostly: true, isOver: undefined, record: undefined })
  const tries: Attempt[] = []
  for (let count = 0; count < times; count += 1) {
    expect(await tap(bill, { confirm: false })).toBe(true)
    tries.push(new Attempt(bill))
    tries[count].handOver()
  }
  return { bill, tries }
}

test('two payments that turn out paid while a third is open are told, though that is called off', async () => {
  const { tries } = await payAgain(3)
  tries[0].confirm(false)
  tries[1].confirm(false)
  tries[2].end()
  expect(layers.modals.map(({ content }) => content)).toEqual(['上一次支付已经成功，共付款两次，请核对'])
})

test('what is known of a payment outlives a restart, though the one after it has had no answer', async () => {
  const { bill, tries } = await payAgain(2)
  tries[0].confirm(false)
  vi.resetModules()
  const restarted = await import('.')
  const { layers: shown } = await import('@/platform/dialogs')
  restarted.mayBegin(bill)
  await vi.advanceTimersByTimeAsync(0)
  expect(shown.modals[0]?.content).toContain('上一次支付已经成功')
})

test('a payment that an earlier version has left open is one try', async () => {
  const { bill, tries } = await payAgain(1)
  const [{ person, matter: name, guess, isCostly, state, time }] =
    storage.get<Record<string, unknown>[]>('openMatters')!
  storage.set('openMatters', [{ person, matter: name, guess, isCostly, state, time }])
  expect(tries).toHaveLength(1)
  expect(await tap(bill, { confirm: false })).toBe(true)
  new Attempt(bill).refuse({ code: 0 })
  layers.modals.length = 0
  expect(await tap(bill)).toContain('上一次没有收到结果')
})

test('whoever has logged in since hears nothing of what the one before has lost', async () => {
  const attempt = new Attempt(matter({ record: undefined, isCostly: true }))
  storage.set('user_id', 2)
  attempt.lose(false)
  expect(layers.modals).toEqual([])
  storage.set('user_id', 1)
  expect(await tap({ isCostly: true })).toContain('上一次没有收到结果')
})

test('a late answer of the first try leaves the second one open', async () => {
  const first = new Attempt(matter())
  first.doubt()
  new Attempt(matter())
  first.end()
  later(1)
  expect(await tap()).toBe('上一次提交还在处理，请稍候')
})

test('whatever page reads that a payment has arrived, the next one is free, and no older reading frees it', async () => {
  const costly = { isCostly: true }
  new Attempt(matter(costly)).confirm()
  const older = beforeReading()
  later(60)
  beforeReading()('order 12', true)
  // The record asks for money once more: the rest of a parking fee.
  expect(await tap(costly)).toBe(true)
  new Attempt(matter(costly)).doubt()
  for (const isOver of [true, undefined]) (isOver ? older : beforeReading())('order 12', isOver)
  later(300)
  expect(await tap(costly)).toContain('上一次没有收到结果')
})

test('a success that nobody has seen is asked about', async () => {
  const withdrawal = { isCostly: true, isOver: undefined }
  const attempt = new Attempt(matter(withdrawal))
  later(3)
  attempt.succeed(false)
  await record.refresh()
  expect(await tap(withdrawal)).toContain('上一次提交已经成功')
  expect(await tap(withdrawal, { confirm: false })).toBe(true)
  new Attempt(matter(withdrawal)).succeed(true)
  // Nobody has paid twice.
  expect(layers.modals).toEqual([])
})

test.each([
  ['an address', {}, true, true],
  ['what costs money', { isCostly: true }, true, false],
  ['what costs money, two days later', { isCostly: true }, false, false],
  ['goods, two days later', { isCostly: true, isRepeatable: true }, false, true],
])('whoever has gone to see is asked again: %s', async (_, given, looks, isFree) => {
  const made = { record: undefined, look: vi.fn(), ...given }
  new Attempt(matter(made)).doubt()
  if (looks) expect(await tap(made, { confirm: true })).toBe('')
  else later(2 * 24 * 3600)
  expect((await tap(made)) === true).toBe(isFree)
})

test('whoever logs in while somebody is asked has not tapped', async () => {
  const costly = matter({ isCostly: true, record: undefined })
  new Attempt(costly).doubt()
  const goesOn = mayBegin(costly)
  await vi.advanceTimersByTimeAsync(0)
  storage.set('token', 'of another')
  layers.modals[0].settle({ confirm: false, cancel: true })
  expect(await goesOn).toBe(false)
})

const purchase = (name: string, ...goods: string[]) =>
  matter({ name, goods, isCostly: true, isRepeatable: true, record: undefined, isOver: undefined })
const isAskedAbout = async (one: Matter) => String(await tap(one)).includes('上一次没有收到结果')

test('a purchase is asked about wherever any of its goods is bought again, until that one has worked', async () => {
  const cart = purchase('purchase of cart ["5_11","6_"]', '5', '6')
  const [tea, cake] = [
    purchase('purchase of goods 5', '5'),
    purchase('purchase of cart ["6_","7_"]', '6', '7'),
  ]
  new Attempt(cart).doubt()
  later(1)
  expect([await isAskedAbout(tea), await isAskedAbout(cake)]).toEqual([true, true])
  expect(await isAskedAbout(purchase('purchase of goods 11', '11'))).toBe(false)
  // He wants it all the same, and is asked once.
  expect([await tap(tea, { confirm: false }), await tap(tea)]).toEqual([true, true])
  new Attempt(tea).succeed(true)
  expect([await isAskedAbout(tea), await isAskedAbout(cake)]).toEqual([false, true])
})

test.each([
  ['without an answer', (first: Attempt) => first.handOver(9), [true, true, true]],
  ['from the balance', (first: Attempt) => first.succeed(true), [true, true, false]],
  ['and the person knows', (first: Attempt) => (first.handOver(9), first.confirm()), [true, true, false]],
  [
    'after the person has gone on',
    (first: Attempt) => (first.handOver(9), first.confirm(false)),
    [true, true, true],
  ],
  [
    'from the list of orders',
    (first: Attempt) => (first.handOver(9), first.end(), beforeReading()('order 9', true)),
    [true, true, false],
  ],
  ['never', (first: Attempt) => (first.handOver(9), first.end()), [false, false, false]],
  [
    'and nothing has come of it',
    (first: Attempt) => (first.handOver(9), first.confirm(), beforeReading()('order 9', true, true, true)),
    [false, false, false],
  ],
  [
    'from the balance, and goes back',
    (first: Attempt) => {
      first.succeed(true, 9)
      for (const isUndone of [false, true]) beforeReading()('order 9', true, true, isUndone)
    },
    [false, false, false],
  ],
])('a card that was paid along with tea %s: who is asked', async (_, end, expected) => {
  const card = { ...purchase('card 3', 'card 3'), arrival: { list: 'memberships' as const, id: 3 } }
  const makes = (id: unknown) => purchase(`order ${id}`)
  const withCard = (id: string) => ({ ...purchase(`goods ${id}`, id, 'card 3'), along: card, makes })
  const asked = []
  for (const next of [card, withCard('6'), purchase('goods 5', '5')]) {
    storage.remove('openMatters')
    end(new Attempt(withCard('5')))
    later(1)
    asked.push(String(await tap(next)).startsWith('上一次'))
  }
  expect(asked).toEqual(expected)
})

test.each(['purchase of goods 5', 'purchase of cart ["6_","5_11"]'])(
  'an earlier version told what was bought by its name: %s',
  async (name) => {
    const entry = {
      person: '1',
      matter: name,
      guess: '',
      isCostly: true,
      isRepeatable: true,
      state: 'unclear',
    }
    storage.set('openMatters', [{ ...entry, time: Date.now() }])
    expect(await isAskedAbout(purchase('purchase of goods 5', '5'))).toBe(true)
    expect(await isAskedAbout(purchase('purchase of goods 11', '11'))).toBe(false)
  },
)
