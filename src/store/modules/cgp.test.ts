import { beforeEach, expect, test, vi } from 'vitest'

vi.mock('@/common/requests', () => ({ getP: vi.fn(), postP: vi.fn() }))
// Every test's setup has opened the store already, with real requests.
vi.resetModules()
const { getP, postP } = await import('@/common/requests')
const { store } = await import('@/store')

const answer = <Data>(data: Data) => ({ code: 1, msg: '', data })
const cartOf = (...rows: [id: number, count: number][]) =>
  answer({ goods_rows: rows.map(([goods_id, goods_num]) => ({ goods_id, goods_num })) })
/** Answers come when the test says so. */
const later = (request: typeof getP | typeof postP) => {
  let settle = (_value: unknown) => {}
  vi.mocked(request).mockReturnValueOnce(new Promise((resolve) => (settle = resolve)) as never)
  return (value: unknown) => (settle(value), vi.advanceTimersByTimeAsync(0))
}
const tap = (goods_id: number, all_num: number) =>
  store.dispatch('cgp/doUpdateCart', { goods_id, goods_sku_id: 0, all_num })
const counts = () =>
  store.state.cgp.cartGoodsListRes.goods_rows?.map(({ goods_id, goods_num }) => [goods_id, goods_num])

beforeEach(() => {
  vi.useFakeTimers()
  store.commit('cgp/FORGET_CART')
  vi.mocked(getP).mockReset().mockResolvedValue(cartOf())
  vi.mocked(postP).mockReset().mockResolvedValue(answer([]))
})

test('taps of one moment travel together, the last of each goods', async () => {
  for (const [id, count] of [
    [9, 1],
    [2, 1],
    [2, 2],
    [2, 3],
  ])
    tap(id, count)
  await vi.advanceTimersByTimeAsync(200)
  const goods = [
    { goods_id: 2, goods_sku_id: 0, all_num: 3 },
    { goods_id: 9, goods_sku_id: 0, all_num: 1 },
  ]
  expect(vi.mocked(postP).mock.calls).toEqual([['cgp.Cart/add', { goods: JSON.stringify(goods) }]])
  expect(getP).toHaveBeenCalledOnce()
})

test('an answer that is older than the last taps does not undo them', async () => {
  const old = later(getP)
  store.dispatch('cgp/fetchCartGoodsListRes')
  tap(2, 3)
  tap(5, 0)
  await old(cartOf([2, 1], [7, 1]))
  expect(counts()).toEqual([
    [2, 3],
    [7, 1],
  ])
  // The back end has made 2 of it: now that holds.
  vi.mocked(getP).mockResolvedValue(cartOf([2, 2]))
  await vi.advanceTimersByTimeAsync(200)
  expect(counts()).toEqual([[2, 2]])
})

test('what is taken out and put in again at once stays the same variant', async () => {
  const row = { goods_id: 2, goods_num: 1, goods_sku_id: '7' }
  vi.mocked(getP).mockResolvedValue(answer({ goods_rows: [row] }))
  await store.dispatch('cgp/fetchCartGoodsListRes')
  const emptied = later(getP)
  store.dispatch('cgp/fetchCartGoodsListRes')
  tap(2, 1)
  await emptied(cartOf())
  expect(store.state.cgp.cartGoodsListRes.goods_rows).toEqual([row])
})

test('an old answer does not bring a cleared cart back', async () => {
  const old = later(getP)
  store.dispatch('cgp/fetchCartGoodsListRes')
  await store.dispatch('cgp/clearCartGoodsListRes')
  await old(cartOf([2, 1]))
  expect(counts()).toEqual([])
})

test('a page that could not read the cart changes nothing, whatever an older answer says; a tap reads it', async () => {
  const old = later(getP)
  store.dispatch('cgp/fetchCartGoodsListRes')
  vi.mocked(getP)
    .mockRejectedValueOnce(undefined)
    .mockResolvedValue(cartOf([2, 5]))
  await expect(store.dispatch('cgp/openCart')).rejects.toBeUndefined()
  await old(cartOf([2, 1]))
  tap(2, 2)
  await vi.advanceTimersByTimeAsync(200)
  expect(counts()).toEqual([[2, 5]])
  tap(2, 6)
  await vi.advanceTimersByTimeAsync(200)
  expect(vi.mocked(postP).mock.calls).toEqual([
    ['cgp.Cart/add', { goods: expect.stringContaining('"all_num":6') }],
  ])
})

const batches: [string, () => Promise<unknown>, boolean][] = [
  ['taken', () => Promise.resolve(answer([])), true],
  ['refused in part', () => Promise.resolve(answer({ error: ['库存不足'] })), false],
  ['lost', () => Promise.reject(undefined), false],
]

test.each(batches)(
  'before the checkout a cart whose change was %s is read again',
  async (_, post, isReady) => {
    vi.mocked(postP).mockImplementationOnce(post as never)
    vi.mocked(getP).mockResolvedValue(cartOf([2, 1]))
    tap(2, 4)
    expect(await store.dispatch('cgp/settleCart')).toBe(isReady)
    expect(counts()).toEqual([[2, 1]])
    expect(await store.dispatch('cgp/settleCart')).toBe(true)
    expect(postP).toHaveBeenCalledOnce()
  },
)

test.each(batches)('a quantity that was %s is what the cart holds', async (_, post) => {
  vi.mocked(postP).mockImplementationOnce(post as never)
  vi.mocked(getP).mockResolvedValue(cartOf([2, 1]))
  tap(2, 2)
  await vi.advanceTimersByTimeAsync(200)
  expect(counts()).toEqual([[2, 1]])
})

test('a quantity that changes while the cart is read holds the checkout back', async () => {
  const read = later(getP)
  tap(2, 4)
  const settling = store.dispatch('cgp/settleCart')
  await vi.advanceTimersByTimeAsync(0)
  tap(2, 5)
  await read(cartOf([2, 4]))
  expect(await settling).toBe(false)
  expect(counts()).toEqual([[2, 5]])
})

test('a cart that can not be read is not bought', async () => {
  tap(2, 4)
  vi.mocked(getP).mockRejectedValue(undefined)
  await expect(store.dispatch('cgp/settleCart')).rejects.toBeUndefined()
})
