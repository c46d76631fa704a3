/*
 * Drives the payment sheet from the tap on a page's button to the event that the page hears. A
 * payment passes through three parties: the back end takes the post, the provider is called with
 * the payment data from its answer, and the page's record is read again to learn whether the money
 * has arrived. The tests hold back or reorder these answers to check that nothing is paid twice
 * and that an open result is called neither paid nor failed. Dialogs, stored matters, the store
 * and the spies on `app` are shared between sheets, so several sheets in one test see each other's
 * traces.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { Attempt, awaitsNotice, beforeReading, isInDoubt, type Matter } from '@/common/matters'
import type { PendingPayment } from '@/common/records'
import type { Ending } from '@/components/payment/pay'
import { layers } from '@/platform/dialogs'
import { OpenPage } from '@/platform/pages'
import { lacksWechat, requestPayment } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import OrderPayPopups from './OrderPayPopups.vue'

// Vitest hoists this above the imports, so the sheet gets the same two mocks as the tests. By
// default WeChat is on the phone.
vi.mock('@/platform/payment', () => ({ requestPayment: vi.fn(), lacksWechat: vi.fn(async () => false) }))
const provider = vi.mocked(requestPayment)

type Posted = Parameters<typeof app._post_form>

// Dialogs and open matters live outside the component. Left behind, a dialog would shift
// `layers.modals[0]`, and a payment in doubt would stand in the way of the next test's 'order 9'.
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
  layers.modals.length = 0
  storage.remove('openMatters')
})

/** A sheet whose operator offers these methods, and the payments that it has posted. */
const openSheet = async (
  pay_type: object,
  {
    balance = '50',
    balanceSetting = {},
    record = {},
    props = {},
    settings = (): Promise<object> => Promise.resolve({ code: 1, data: { pay_type } }),
  } = {},
) => {
  // The settings route gets the methods, and all other routes get the balance. Tests that need a
  // slow or failing settings request pass their own `settings`.
  vi.spyOn(app, '_getP').mockImplementation(
    (route) =>
      (route === 'setting/index'
        ? settings()
        : Promise.resolve({ code: 1, data: { balance, str: '余额', ...balanceSetting } })) as never,
  )
  // The post itself does nothing and calls no callback, so a payment hangs until the test calls
  // `answer`. That gap is where double taps and late results are tried out.
  const post = vi.spyOn(app, '_post_form').mockReturnValue(undefined)
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data: null } as never)
  const payment = { pay_from: 'order' as const, order_id: 9, ...record }
  store.commit('orderPay', payment)
  const $page = new OpenPage('pages/subPages/order/detail')
  vi.spyOn($page, 'isTop').mockReturnValue(true)
  const sheet = mount(OrderPayPopups, {
    props: { basis: null, ...props },
    global: {
      stubs: { PopupView: { template: '<div><slot /></div>' }, PageLayer: true },
      mocks: { $page },
    },
  })
  // The requests made on mounting are settled before a test starts, unless its own `settings` hold
  // them back.
  await flushPromises()
  const posted = () => post.mock.calls.filter(([route]) => route === 'user.order/pay') as Posted[]
  /** What the back end says to the last payment. */
  const answer = async (data: object) => {
    // Success comes before completion, in the order of a real request. The failure callback in
    // fourth place is left out, as `answer` stands for a back end that has replied.
    const [, , onSuccess, , onComplete] = posted().at(-1) as Posted
    if (onSuccess) onSuccess({ code: 1, data })
    if (onComplete) onComplete({ statusCode: 200, header: {}, data: { code: 1 } })
    await flushPromises()
  }
  const confirm = async () => {
    await sheet.get('button').trigger('click')
    await flushPromises()
  }
  const endings: (Ending['is'] | undefined)[] = []
  /** A tap on the page's own button, up to the open sheet. */
  const tap = async (
    purchase: Matter = { name: 'order 9', guess: '' },
    record: PendingPayment = { pay_from: 'order', order_id: 9 },
  ) => {
    // The promise is deliberately not awaited: it can stay pending as long as the sheet or a
    // dialog is open. What it resolves to lands in `endings`, so an empty list means that `pay`
    // has not finished yet.
    sheet.vm.pay(() => record, purchase).then((ending) => endings.push(ending?.is))
    await flushPromises()
  }
  return { sheet, posted, answer, confirm, tap, endings }
}

const ALL = { wechat: '1', alipay: 1, balance: '1' }

// A method is off as 0, as '0' or when it is not named. A default that is not on offer, such as
// 'applepay', gives way to the first method in the list, and `notBalance` removes the balance
// although the operator has it on.
test.each([
  [{ ...ALL, alipay: '0', default: 'balance' }, {}, ['微信支付', '余额支付'], '余额支付', 260],
  [{ ...ALL, default: 'applepay' }, { notBalance: true }, ['微信支付', '支付宝支付'], '微信支付', 260],
  [{ wechat: 0, alipay: '0' }, {}, [], '', 200],
  [{ default: 'wechat' }, {}, [], '', 140],
])('an operator with %j offers what it should', async (setting, props, titles, marked, height) => {
  const { sheet } = await openSheet(setting, { props })
  expect(sheet.findAll('label b').map((title) => title.text())).toEqual(titles)
  const rows = sheet.findAll('label')
  expect(
    rows
      .find((row) => row.get('input').element.checked)
      ?.get('b')
      .text() ?? '',
  ).toBe(marked)
  expect(sheet.vm.PayMenuHeight).toBe(height)
})

test('a double tap pays once, also where a single method pays without asking', async () => {
  const { sheet, posted, answer } = await openSheet({ wechat: 1 })
  provider.mockResolvedValue({ errMsg: 'requestPayment:ok' })
  // Both calls come before any promise can settle, so the second must be stopped by something that
  // the first one sets synchronously. With one method there is no confirming tap that could hold
  // it back.
  sheet.vm.onToggleList()
  sheet.vm.onToggleList()
  await flushPromises()
  expect(posted()).toHaveLength(1)
  expect(posted()[0][1]).toEqual({ pay_from: 'order', order_id: 9, pay_type: 'wechat' })
  await answer({ order_id: 9, payment: 'data' })
  expect(provider).toHaveBeenCalledWith('wechat', 'data')
  expect(sheet.emitted('paySuccess')).toHaveLength(1)
})

test('the page hears which order has been paid, also when the answer does not name it', async () => {
  const { sheet, answer, confirm } = await openSheet({ balance: 1 })
  await confirm()
  // An empty array carries no `order_id`, so the 9 in the event can only come from the record that
  // was paid.
  await answer([])
  expect(sheet.emitted('paySuccess')?.[0]).toMatchObject([{ order: { order_id: 9 } }])
})

test('what the provider refuses is never called paid', async () => {
  const { sheet, answer, confirm } = await openSheet(ALL)
  provider.mockRejectedValue({ errMsg: 'requestPayment:fail cancel' })
  await confirm()
  await answer({ order_id: 9, payment: 'data' })
  // The provider's own error object reaches the page unchanged, and the success event stays away
  // although the back end had accepted the post.
  expect(sheet.emitted('payFail')).toEqual([[{ errMsg: 'requestPayment:fail cancel' }]])
  expect(sheet.emitted('paySuccess')).toBeUndefined()
})

test('a payment that the provider has not decided is neither paid nor failed, and leads to where it would stand', async () => {
  const { sheet, tap, answer, confirm } = await openSheet(ALL)
  const look = vi.fn()
  // `isUndecided` is what sets this rejection apart from the cancelled one above. It leads to a
  // warning against paying twice, and closing that warning calls `look`.
  provider.mockRejectedValue({ errMsg: 'requestPayment:fail 8000', isUndecided: true })
  await tap({ ...unpaidOrder().purchase, look })
  await confirm()
  await answer({ order_id: 9, payment: 'data' })
  expect([sheet.emitted('payFail'), sheet.emitted('paySuccess')]).toEqual([undefined, undefined])
  expect(layers.modals[0].content).toContain('以免重复支付')
  layers.modals[0].settle({ confirm: true, cancel: false })
  await flushPromises()
  expect(look).toHaveBeenCalledOnce()
})

test('once a page reads that it is paid, nobody reads any longer that no result has come', async () => {
  const { tap, answer, confirm } = await openSheet(ALL)
  provider.mockRejectedValue({ errMsg: 'requestPayment:fail 8000', isUndecided: true })
  await tap()
  await confirm()
  await answer({ order_id: 9, payment: 'data' })
  // The report goes by name: 'order 9' is the matter that `tap` pays by default, and `true` says
  // that it is paid. The dialog about the open result has to go, leaving only the news of the
  // success.
  beforeReading()('order 9', true)
  await flushPromises()
  expect(layers.modals.map(({ content }) => content)).toEqual(['上一次支付已经成功'])
})

// Amounts are compared as numbers: as text, '9' would exceed '12.00'. Thousands separators count
// too, since parsing '1,268.50' up to the comma would leave 1 and refuse a price of 1200.00. With
// no price known, even an empty balance is not held against the payment.
test.each([
  ['50', '50.01', false],
  ['9', '12.00', false],
  ['50', '50.00', true],
  ['1,268.50', '1200.00', true],
  ['50', '1,200.00', false],
  ['0', undefined, true],
])('a balance of %s pays %s: %s', async (balance, actual_pay_price, isPosted) => {
  const { sheet, posted, confirm } = await openSheet(
    { balance: 1 },
    { balance, record: { actual_pay_price } },
  )
  sheet.vm.onToggleList()
  await flushPromises()
  await confirm()
  expect(posted()).toHaveLength(isPosted ? 1 : 0)
  expect(layers.modals.map(({ content }) => content)).toEqual(isPosted ? [] : ['当前余额不足'])
})

// The words point to another method only where one is on. What costs nothing passes with an empty
// balance, so no dialog opens and `words` is undefined.
test.each([
  ['a card', ALL, '29.00', false, '当前余额不足,请选择其他支付方式'],
  ['what costs nothing', ALL, '0.00', true, undefined],
  ['a card that only the balance pays', { balance: 1 }, '29.00', true, '当前余额不足'],
])('with an empty balance, %s', async (_, ways, actual_pay_price, isRechargeIdle, words) => {
  const { sheet, confirm } = await openSheet(ways, { balance: '0', record: { actual_pay_price } })
  sheet.vm.onToggleList()
  await flushPromises()
  await sheet.get('[value=balance]').trigger('click')
  await confirm()
  expect([sheet.vm.isRechargeIdle, layers.modals[0]?.content]).toEqual([isRechargeIdle, words])
})

// Opening is enough to post, with no confirming tap. Only `status` 1 counts as settled; an answer
// without it, or with '0', leaves the page without a success event.
test.each([
  [ALL, { status: 1 }, 1],
  [ALL, {}, 0],
  [ALL, { status: '0' }, 0],
])(
  'an order that costs nothing is posted at once and counts when it is settled',
  async (setting, data, count) => {
    const { sheet, posted, answer } = await openSheet(setting, { props: { zeroPay: true } })
    sheet.vm.onToggleList()
    await flushPromises()
    expect(posted()).toHaveLength(1)
    await answer(data)
    expect(sheet.emitted('paySuccess') ?? []).toHaveLength(count)
    expect(sheet.emitted('orderReady')).toBeUndefined()
  },
)

test('an order that costs nothing waits until the methods are known, and is posted once', async () => {
  const settings: ((answer: object) => void)[] = []
  const { sheet, posted } = await openSheet(ALL, {
    props: { zeroPay: true },
    // Every request for the methods waits for its own resolver, so the test decides when they
    // become known and answers however many requests were made.
    settings: () => new Promise((resolve) => settings.push(resolve)),
  })
  sheet.vm.onToggleList()
  sheet.vm.onToggleList()
  await flushPromises()
  // While the methods are on their way the sheet must neither post nor complain that there are
  // none. Both taps then end in a single post.
  expect([posted().length, layers.modals.length]).toEqual([0, 0])
  for (const answer of settings) answer({ code: 1, data: { pay_type: ALL } })
  await flushPromises()
  expect([posted().length, layers.modals.length]).toEqual([1, 0])
})

test('without a method the page may try again', async () => {
  const { sheet, posted } = await openSheet({}, { props: { zeroPay: true } })
  // `pay` has to settle by itself here, since nobody taps anything; if it stayed pending, this
  // await would hang. `undefined` means that no payment came about.
  expect(await sheet.vm.pay(() => ({ pay_from: 'order' }), { name: 'order 9', guess: '' })).toBeUndefined()
  expect(posted()).toHaveLength(0)
  expect(layers.modals[0].content).toBe('暂时无法支付~')
})

test('where no way to pay is on, only what costs nothing is posted, as the operator has set it', async () => {
  const setting = { wechat: '0', balance: 0, default: 'balance' }
  const free = await openSheet(setting, { props: { zeroPay: true } })
  free.sheet.vm.onToggleList()
  await flushPromises()
  // The balance is switched off, yet it is the operator's default and goes into the post, because
  // no money has to move through it.
  expect(free.posted()[0][1]).toMatchObject({ pay_type: 'balance' })
  // Cards and memberships have no mode of their own for it.
  const card = await openSheet(setting, { props: { price: '0.00' } })
  expect(card.sheet.text()).toContain('无需付款')
  await card.confirm()
  // Spying on a method that is already spied on gives back the same mock, so this count includes
  // the post of the free order above. The third sheet must leave it at two.
  expect(card.posted()).toHaveLength(2)
  const paid = await openSheet(setting, { props: { price: '9.90' } })
  await paid.confirm()
  // The free ones are the only ones.
  expect([paid.posted().length, layers.modals[0].content]).toEqual([2, '暂时无法支付~'])
})

// With `zero_is_pay` 2 an empty balance is not shown. If it was the default, the mark falls to
// WeChat; a mark on Alipay set before the opening has to survive it.
test.each([
  ['balance', '', 'wechat'],
  ['wechat', 'alipay', 'alipay'],
])('an empty balance that is hidden pays nothing: %s set, %s marked', async (preferred, marked, way) => {
  const { sheet, posted, confirm } = await openSheet(
    { ...ALL, default: preferred },
    { balance: '0', balanceSetting: { zero_is_pay: 2 } },
  )
  if (marked) await sheet.get(`[value=${marked}]`).trigger('click')
  sheet.vm.onToggleList()
  await flushPromises()
  // Exactly one mark, so that what people see and what is posted cannot differ.
  expect(sheet.findAll('input').filter(({ element }) => element.checked)).toHaveLength(1)
  expect(sheet.get(`[value=${way}]`).element).toMatchObject({ checked: true })
  await confirm()
  expect(posted()[0][1]).toMatchObject({ pay_type: way })
})

test('with an empty balance, the only way and hidden, nobody pays but for what costs nothing', async () => {
  const hidden = { balance: '0', balanceSetting: { zero_is_pay: 2 } }
  const { sheet, tap, confirm, posted } = await openSheet({ balance: 1 }, hidden)
  const offered: number[] = []
  // Prices come as text and as numbers, and both kinds of zero must bring the balance row back.
  // The offer is worked out anew at each tap: none for 9.90, one for '0.00', none for 9.9, one for
  // 0.
  for (const actual_pay_price of ['9.90', '0.00', 9.9, 0]) {
    await tap(undefined, { pay_from: 'order', actual_pay_price })
    offered.push(sheet.findAll('label').length)
  }
  expect(offered).toEqual([0, 1, 0, 1])
  await confirm()
  expect(posted().map(([, payment]) => payment)).toMatchObject([{ pay_type: 'balance', actual_pay_price: 0 }])
})

test.each([
  ['an open sheet', {}, '5', false],
  ['a sheet that is opened again', { zero_is_pay: 2 }, '0', true],
])('a balance that others have filled up pays in %s', async (_, balanceSetting, balance, reopens) => {
  const record = { actual_pay_price: '9.90' }
  const { sheet, confirm, posted } = await openSheet({ balance: 1 }, { balance, balanceSetting, record })
  sheet.vm.onToggleList()
  await flushPromises()
  // From here on the back end knows of 300, while the sheet still holds the old balance. Paying
  // 9.90 works only if the balance is asked for again.
  vi.mocked(app._getP).mockResolvedValue({ code: 1, data: { balance: '300', ...balanceSetting } } as never)
  // The first call closes the sheet that was opened above and the second opens it again, which
  // brings the hidden balance back into the list.
  if (reopens) sheet.vm.onToggleList()
  if (reopens) sheet.vm.onToggleList()
  await flushPromises()
  await confirm()
  expect([posted().length, layers.modals]).toEqual([1, []])
})

test('a bank’s offer that counts down stops nobody, and is posted', async () => {
  let minutes = 9
  // Each reading gives another text, 9 minutes, then 8, so the record never looks the same twice.
  // Only `facts` may decide whether the terms have changed, and here they stay at 15.
  const read = () => ({ pay_from: 'order' as const, order_id: 9, bank_content: `还剩${minutes--}分钟` })
  const record = { askedAt: 0, refresh: async () => void (record.askedAt = Date.now()) }
  const { sheet, confirm, posted } = await openSheet(ALL, { props: { basis: { record, facts: () => 15 } } })
  sheet.vm.pay(read, { name: 'order 9', guess: '' })
  await flushPromises()
  await confirm()
  expect(layers.modals).toEqual([])
  expect(posted()[0][1]).toMatchObject({ bank_content: expect.stringMatching(/^还剩.分钟$/) })
})

test('what the page has against the payment once it has read everything again stops it, in the page’s words', async () => {
  const record = { askedAt: 0, refresh: async () => void (record.askedAt = Date.now()) }
  // The objection exists only after `refresh` has set `askedAt`. Opening the sheet therefore meets
  // no resistance, and the confirming tap has to read again and ask again before it posts.
  const basis = { record, facts: () => 15, raiseObjection: () => (record.askedAt ? '运费计算错误' : '') }
  const { tap, confirm, posted } = await openSheet(ALL, { props: { basis } })
  await tap()
  await confirm()
  expect([posted().length, layers.modals.map(({ content }) => content)]).toEqual([0, ['运费计算错误']])
})

test('ways to pay that a lost connection kept back are there at the next opening', async () => {
  // A rejection queued with `Once` comes before the implementation that `openSheet` installs later
  // on the same mock. So the first request on mounting fails and the following ones succeed.
  vi.spyOn(app, '_getP').mockRejectedValueOnce(new Error('request:fail'))
  const { sheet } = await openSheet(ALL)
  expect(sheet.text()).toContain('支付方式还没有加载出来')
  sheet.vm.onToggleList()
  await flushPromises()
  expect(sheet.findAll('label')).toHaveLength(3)
  expect(sheet.text()).toContain('当前余额:50元')
})

test('where the methods have got lost, a tap on the open sheet brings them, and the next one pays', async () => {
  // Two losses use up the requests of mounting and opening. The first confirming tap makes the
  // third request and only shows the methods, since nobody has seen yet what would pay; the second
  // tap pays.
  let losses = 2
  const { sheet, posted, confirm } = await openSheet(ALL, {
    settings: () =>
      losses-- > 0 ? Promise.reject(new Error()) : Promise.resolve({ code: 1, data: { pay_type: ALL } }),
  })
  sheet.vm.onToggleList()
  await flushPromises()
  await confirm()
  expect([sheet.text(), posted().length]).toEqual([expect.stringContaining('当前余额:50元'), 0])
  await confirm()
  expect([posted().length, layers.modals.length]).toEqual([1, 0])
})

test('the marked method is the one that pays, also when the methods arrive a second time', async () => {
  const settings: ((answer: object) => void)[] = []
  const { sheet, posted, confirm } = await openSheet(ALL, {
    settings: () => new Promise((resolve) => settings.push(resolve)),
  })
  sheet.vm.onToggleList()
  settings[0]({ code: 1, data: { pay_type: ALL } })
  await flushPromises()
  await sheet.get('[value=alipay]').trigger('click')
  // `settings[0]` belongs to mounting and `settings[1]` to the opening. The later answer repeats
  // the same methods and must not move the mark from Alipay back to the default.
  settings[1]({ code: 1, data: { pay_type: ALL } })
  await flushPromises()
  await confirm()
  expect(posted()[0][1]).toMatchObject({ pay_type: 'alipay' })
})

// A radio that is checked already fires no change event, so the sheet has to listen to the tap
// itself. The balance goes along as the second argument.
test('the page hears of a tap on the method that is marked already', async () => {
  const { sheet } = await openSheet({ ...ALL, default: 'balance' }, { balance: '0' })
  sheet.vm.onToggleList()
  await flushPromises()
  await sheet.get('[value=balance]').trigger('click')
  expect(sheet.emitted('payChange')).toEqual([[{ value: 'balance' }, '0']])
})

test('a balance that comes late does not open the sheet over a payment', async () => {
  const { sheet, confirm } = await openSheet(ALL)
  sheet.vm.onToggleList()
  sheet.vm.onToggleList()
  await flushPromises()
  // Two quick calls share one balance request. A second answer arriving after the confirming tap
  // could otherwise bring the sheet back up, which the last expectation rules out.
  expect(
    vi.mocked(app._getP).mock.calls.filter(([route]) => route === 'balance.Balance/balance'),
  ).toHaveLength(1)
  await confirm()
  expect(sheet.vm.showList).toBe(false)
})

test('coming back from another page, whose sheet was opened too, people pay what stands here', async () => {
  const [below, above] = [await openSheet(ALL), await openSheet(ALL)]
  const purchase = { name: 'order', guess: '' }
  // Both sheets go through the same store, and the upper one writes order 2 after order 1. The
  // lower sheet must post the record it was opened with and not what the store held last. The
  // shared spy lets `above.posted()` see that post.
  below.sheet.vm.pay(() => ({ pay_from: 'order', order_id: 1 }), purchase)
  above.sheet.vm.pay(() => ({ pay_from: 'order', order_id: 2 }), purchase)
  await flushPromises()
  await below.confirm()
  expect(above.posted().map(([, payment]) => payment)).toMatchObject([{ order_id: 1 }])
})

/** An order that asks for its money until the back end has heard of the payment. */
const unpaidOrder = () => {
  // `reads` counts how often the sheet comes back to this record, and `askedAt` tells it that a
  // reading has really taken place.
  const record = {
    askedAt: 0,
    reads: 0,
    async refresh() {
      record.reads += 1
      record.askedAt = Date.now()
    },
  }
  // `isOver` stays false however often the record is read, so as far as the order shows, the
  // payment has not arrived.
  return { record, purchase: { name: 'order 9', guess: '', record, isOver: () => false } }
}

test('what the provider has been paid for is not paid again, and is read until the back end knows', async () => {
  // The clock is faked before the sheet exists, so the delays between its readings obey
  // `advanceTimersByTimeAsync`.
  vi.useFakeTimers()
  const { record, purchase } = unpaidOrder()
  const { tap, posted, answer, confirm } = await openSheet(ALL, { props: { owed: [purchase] } })
  const pay = () => tap(purchase)
  provider.mockResolvedValue({ errMsg: 'requestPayment:ok' })
  await pay()
  await confirm()
  await answer({ order_id: 9, payment: 'data' })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(record.reads).toBe(2)
  // The provider has the money, so a further tap posts nothing and only says that the payment is
  // being confirmed. Paying again would charge the buyer twice.
  await pay()
  expect([posted().length, layers.toast?.title]).toEqual([1, '支付确认中'])
})

test('once the back end knows of a top-up, which no record shows, it is asked no more', async () => {
  vi.useFakeTimers()
  const { tap, answer, confirm } = await openSheet(ALL)
  provider.mockResolvedValue({ errMsg: 'requestPayment:ok' })
  // A top-up has neither `record` nor `isOver`, so the answer to `_postP` is all there is to go
  // by. Its first success ends the asking, and the remaining time up to 70 seconds brings no
  // second request.
  await tap({ name: 'top-up', guess: '', isRepeatable: true })
  await confirm()
  await answer({ order_id: 9, payment: 'data' })
  await vi.advanceTimersByTimeAsync(70_000)
  expect(app._postP).toHaveBeenCalledTimes(1)
})

test('each of several payments that wait for their confirmation is asked about, and read', async () => {
  vi.useFakeTimers()
  const check = vi.fn(async () => undefined)
  const orders = ['order 1', 'order 2'].map((name) => {
    const { record, purchase } = unpaidOrder()
    // This puts both payments into the state of waiting for confirmation without a sheet having
    // made them, as if they came from an earlier visit. Both names differ, so neither stands for
    // the other.
    new Attempt({ ...purchase, name, isCostly: true }).confirm()
    return { record, purchase: { ...purchase, name, check } }
  })
  await openSheet(ALL, { props: { owed: orders.map(({ purchase }) => purchase) } })
  await vi.advanceTimersByTimeAsync(15_000)
  expect([check.mock.calls.length, ...orders.map(({ record }) => record.reads)]).toEqual([2, 1, 1])
})

/**
 * These are functions so that a rejected promise comes into being only when the test asks for it.
 * Created here, it would count as an unhandled rejection long before anyone listened.
 */
const PAID = () => Promise.resolve({ errMsg: 'ok' })
const CANCELLED = () => Promise.reject({ errMsg: 'cancel' })
const STILL_OPEN = () => Promise.reject({ errMsg: '8000', isUndecided: true })

/** `isRead`: the person has closed the dialog that nobody knows. */
test.each([
  ['has the money while people wonder', PAID, false, 1, 2, 'paid'],
  ['has the money after they have gone on', PAID, true, 0, 2, 'paid'],
  ['has called it off while people wonder', CANCELLED, false, 0, 1, 'over'],
  ['has called it off after they have gone on', CANCELLED, true, 0, 1, 'over'],
  ['still does not know', STILL_OPEN, true, 0, 1, 'in doubt'],
])('a provider who answers late %s', async (_, end, isRead, successes, checks, state) => {
  const { record, purchase } = unpaidOrder()
  const { sheet, tap, answer, confirm, endings } = await openSheet(ALL)
  let decide = () => {}
  // Resolving with a promise makes `later` follow it, so `decide` can also make `later` reject.
  const later = new Promise((resolve) => (decide = () => resolve(end())))
  provider.mockRejectedValue({ errMsg: 'no answer', isUndecided: true, later })
  await tap(purchase)
  await confirm()
  await answer({ order_id: 9, payment: 'data' })
  const matter = { ...purchase, isCostly: true }
  // The first rejection has already put the matter in doubt and opened the dialog, while `later`
  // is still pending.
  expect([layers.modals.length, isInDoubt(matter)]).toEqual([1, true])
  if (isRead) layers.modals[0].settle({ confirm: true, cancel: false })
  await flushPromises()
  // The page gets its ending once the dialog is closed, and then it is 'open'. Until that moment
  // `pay` keeps waiting, which leaves room for a late answer to decide it.
  expect(endings).toEqual(isRead ? ['open'] : [])
  decide()
  await flushPromises()
  const isPaid = awaitsNotice(matter) !== undefined
  expect(isPaid ? 'paid' : isInDoubt(matter) ? 'in doubt' : 'over').toBe(state)
  expect([layers.modals.length, (sheet.emitted('paySuccess') ?? []).length]).toEqual([0, successes])
  // Only a cancellation that arrives while the dialog is still up counts as a failure for the
  // page. Once people have gone on, a late answer changes the stored state but sends no event.
  expect(sheet.emitted('payFail') ?? []).toHaveLength(!isRead && !successes ? 1 : 0)
  const posts = vi.mocked(app._postP).mock.calls.map(([route]) => route)
  // The back end is asked once when the result is open, and a second time only if the provider
  // reports the money after all.
  expect(posts.filter((route) => route === 'user.order/selfCheckOrder')).toHaveLength(checks)
  expect(record.reads).toBeGreaterThan(0)
})

test.each([
  ['¥15.00', 15, 1],
  ['¥28.00', 28, 0],
])('with a single way to pay, what was tapped at ¥15.00 is paid at %s: %i', async (_, price, times) => {
  const record = {
    askedAt: 0,
    price: 15,
    async refresh() {
      // The new price shows only after the refresh. Read again at ¥15.00 the payment goes out
      // without a further tap; at ¥28.00 a dialog takes its place, because nobody has agreed to
      // that amount.
      Object.assign(record, { price, askedAt: Date.now() })
    },
  }
  const basis = { record, facts: () => record.price }
  const { tap, posted } = await openSheet({ wechat: 1 }, { props: { basis } })
  await tap({ name: 'parking 9', guess: '' })
  await flushPromises()
  expect([posted().length, layers.modals.length]).toEqual([times, 1 - times])
})

test('a sheet that is closed while the order is read pays nothing', async () => {
  let read = () => {}
  const record = {
    askedAt: 0,
    refresh: () =>
      new Promise<void>((resolve) => {
        // `askedAt` is set at the moment of the release, so the reading stays unfinished until the
        // sheet has been closed. The post that waits behind it must then be dropped.
        read = () => resolve(void (record.askedAt = Date.now()))
      }),
  }
  const { sheet, tap, posted, confirm } = await openSheet(ALL, {
    props: { basis: { record, facts: () => 15 } },
  })
  await tap({ name: 'parking 9', guess: '' })
  await flushPromises()
  await confirm()
  sheet.vm.maskTap()
  read()
  await flushPromises()
  expect([sheet.vm.showList, posted().length]).toEqual([false, 0])
})

test.each([
  ['a bill', undefined],
  ['an order', () => false],
])('a second payment of %s that is called off says nothing of the first', async (name, isOver) => {
  const matter = { name, guess: '', isCostly: true, isOver }
  const { tap, posted, answer, confirm } = await openSheet(ALL)
  const pay = () => tap(matter)
  // The first round ends without an answer and the second in a clear cancellation. The
  // cancellation speaks for the second payment only, so the matter is still in doubt because of
  // the first.
  for (const failure of [{ errMsg: 'no answer', isUndecided: true }, { errMsg: 'cancel' }]) {
    provider.mockRejectedValueOnce(failure)
    const paying = pay()
    await flushPromises()
    // In the second round the sheet warns of the open payment, and the cancel button is the one
    // that goes on to pay. The first round has no dialog, hence the `?.`.
    layers.modals[0]?.settle({ confirm: false, cancel: true })
    await paying
    await flushPromises()
    await confirm()
    await answer({ order_id: 9, payment: 'data' })
    layers.modals[0]?.settle({ confirm: true, cancel: false })
  }
  expect([posted().length, isInDoubt(matter)]).toEqual([2, true])
})

test.each([
  ['0.00', 1],
  ['5.00', 0],
])('without WeChat on the phone, ¥%s of parking sends %i payments', async (price, count) => {
  vi.mocked(lacksWechat).mockResolvedValue(true)
  const { posted, tap } = await openSheet({ wechat: 1 }, { props: { price } })
  await tap()
  // The mock outlives this test, so it is set back before the expectation, which could throw and
  // leave the later tests without WeChat.
  vi.mocked(lacksWechat).mockResolvedValue(false)
  expect(posted()).toHaveLength(count)
})

test('an order that has become free is settled without its provider', async () => {
  // Calls from earlier tests would otherwise still be counted, and the expectation below needs an
  // empty list.
  provider.mockClear()
  const { sheet, tap, answer, confirm } = await openSheet(ALL)
  await tap(unpaidOrder().purchase)
  await confirm()
  await answer({ order_id: 9, status: 1 })
  expect([sheet.emitted('paySuccess')?.length, provider.mock.calls]).toEqual([1, []])
})

// The price decides when no payment data comes. At 59.00 even `status` 1 is not believed and the
// page hears of a failure; at 0.00 success needs no status. An empty array or object counts as no
// data.
test.each([
  ['owed', '59.00', { status: 1 }, 'payFail'],
  ['owed', '59.00', { status: 1, payment: [] }, 'payFail'],
  ['no longer owed', '0.00', { status: 1, payment: {} }, 'paySuccess'],
  ['no longer owed', '0.00', { payment: [] }, 'paySuccess'],
])('without payment data, what is %s (¥%s), answered with %j: %s', async (_, price, data, event) => {
  provider.mockClear()
  const { sheet, answer, confirm } = await openSheet(ALL, { props: { price } })
  await confirm()
  await answer({ order_id: 9, ...data })
  expect([sheet.emitted(event)?.length, provider.mock.calls]).toEqual([1, []])
})

test.each(['before', 'after'])(
  'the first payment is known to have worked %s the second one stays without an answer',
  async (when) => {
    const matter = { name: 'a bill', guess: '' }
    const { tap, posted, answer, confirm } = await openSheet(ALL)
    const pay = async () => {
      const paying = tap(matter)
      await flushPromises()
      layers.modals[0]?.settle({ confirm: false, cancel: true })
      await paying
      await flushPromises()
      await confirm()
    }
    let decide = () => {}
    // The late success belongs to the first payment, while the second one hangs in its request to
    // the back end.
    const later = new Promise((resolve) => (decide = () => resolve({ errMsg: 'ok' })))
    provider.mockRejectedValueOnce({ errMsg: 'no answer', isUndecided: true, later })
    await pay()
    await answer({ order_id: 9, payment: 'data' })
    layers.modals[0].settle({ confirm: true, cancel: false })
    await pay()
    // Only the completion callback is called, with an error and no status code, as when the
    // connection breaks. Whether the second post reached the back end stays unknown.
    const lose = () => {
      const [, , , , end] = posted().at(-1) as Posted
      if (end) end({ errMsg: 'request:fail' })
    }
    if (when === 'after') lose()
    decide()
    await flushPromises()
    if (when === 'before') lose()
    await flushPromises()
    // Whichever news comes first, one dialog is left, and it tells of the success. A warning about
    // the second payment beside it would contradict what is known.
    expect(layers.modals.map(({ content }) => content)).toEqual(['上一次支付已经成功'])
  },
)

test('a payment that was called off at the provider can be made at once', async () => {
  const { purchase } = unpaidOrder()
  const { tap, posted, answer, confirm } = await openSheet(ALL)
  const pay = () => tap(purchase)
  provider.mockRejectedValue({ errMsg: 'requestPayment:fail cancel' })
  // A cancellation leaves no doubt behind, so the second round posts again and no dialog comes up
  // in between.
  for (const times of [1, 2]) {
    await pay()
    await confirm()
    await answer({ order_id: 9, payment: 'data' })
    expect([posted().length, layers.modals.length]).toEqual([times, 0])
  }
})

test('a payment that never came back from the provider stays in doubt when the next one begins on another page', async () => {
  const { purchase } = unpaidOrder()
  const below = await openSheet(ALL)
  let fail = () => {}
  // The provider's promise is kept open while the page above pays another order. Its rejection
  // comes only through `fail()`, after that second payment has begun.
  provider.mockReturnValueOnce(new Promise((_, reject) => (fail = () => reject({ errMsg: 'fail' }))))
  await below.tap(purchase)
  await below.confirm()
  await below.answer({ order_id: 9, payment: 'data' })

  const above = await openSheet(ALL)
  provider.mockReturnValueOnce(new Promise(() => {}))
  await above.tap({ ...purchase, name: 'order 10' }, { pay_from: 'order', order_id: 10 })
  await above.confirm()
  await above.answer({ order_id: 10, payment: 'data' })
  fail()
  await flushPromises()
  // A failure that arrives after another payment has started is not taken as the result of the
  // first. The page below hears nothing, and order 9 stays in doubt, so the next attempt at it
  // will be met with caution.
  expect([below.sheet.emitted('payFail'), isInDoubt({ ...purchase, isCostly: true })]).toEqual([
    undefined,
    true,
  ])
})
