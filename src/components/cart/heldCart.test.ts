import { beforeEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { heldCart } from './heldCart'

const post = vi.spyOn(app, '_postP')
beforeEach(() => void post.mockReset())

const open = () => {
  const cart = heldCart<number[]>()
  const read = vi.fn(() => Promise.resolve([1]))
  cart.use(read)
  return { cart, read }
}

test.each([
  [2, 3, 'cart/add', 1],
  ['3', 1, 'cart/sub', 2],
])('from %s to %s posts the difference to %s', async (from, to, route, goods_num) => {
  post.mockResolvedValue({ code: 1, msg: '', data: null })
  const { cart, read } = open()
  // A second tap before the cart has been read again is dropped.
  await Promise.all([cart.setCount({ goods_id: 7 }, from, to), cart.setCount({ goods_id: 7 }, from, to)])
  expect(post.mock.calls).toEqual([[route, { goods_id: 7, goods_num }]])
  expect(read).toHaveBeenCalledOnce()
})

test.each([
  ['a refused change', { code: 0, msg: '库存不足' }, 0],
  ['a change without an answer', undefined, 1],
])('after %s the cart is read again or not, and the next tap counts', async (_, failure, reads) => {
  post.mockRejectedValue(failure)
  const { cart, read } = open()
  await cart.setCount({ goods_id: 7 }, 0, 1)
  expect(read).toHaveBeenCalledTimes(reads)
  await cart.setCount({ goods_id: 7 }, 0, 1)
  expect(post).toHaveBeenCalledTimes(2)
})
