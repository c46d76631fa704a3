/*
 * Lets the salesman request fail in three ways: a refusal ends in an empty record, while a
 * demanded login or a missing answer stays an error.
 */
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { fetchSalesman } from './api'

test.each([
  ['nobody knows him', { code: 0, msg: '业务员不存在' }, {}],
  ['a login is asked for', { code: -1 }, 'unknown'],
  ['no answer comes', undefined, 'unknown'],
])('when %s the salesman is %j', async (_, failure, salesman) => {
  vi.spyOn(app, '_getP').mockRejectedValueOnce(failure)
  expect(await fetchSalesman(7).catch(() => 'unknown')).toEqual(salesman)
})
