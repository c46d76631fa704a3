import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { fetchCardKeys, fetchOrder } from './api'

afterEach(() => vi.restoreAllMocks())

const [number, secret] = [
  { key: '卡号', value: '10' },
  { key: '密码', value: 'x7' },
]

test.each([
  ['as groups', [[number, secret], [number]], [[number, secret], [number]]],
  ['as the rows of one card', [number, secret], [[number, secret]]],
  ['not at all', '', []],
])('the keys of paid cards show when they come %s', async (_, data, groups) => {
  const answer = (value: unknown) => ({ code: 1, data: structuredClone(value) }) as never
  vi.spyOn(app, '_postP').mockResolvedValue(answer({ data }))
  vi.spyOn(app, '_getP').mockResolvedValue(answer({ order_id: 1, key: { data } }))
  expect([await fetchCardKeys(1), (await fetchOrder(1)).key?.data]).toEqual([groups, groups])
})
