import { expect, test } from 'vitest'
import { faultOf, newClerk, readClerk, savedClerk, type ClerkForm } from './form'

const STORES = [{ id: 5, name: '湖滨店' }]
const clerk = { ...newClerk(STORES), name: '顾西洲', mobile: '13900000021', type: 0 }
const typed = (password: string) => ({ password, isPasswordTyped: true })

test.each<[Partial<ClerkForm> & { isPasswordTyped?: boolean }, string, string]>([
  [{ name: '', mobile: '' }, '请填写姓名', '请填写姓名'],
  [{ mobile: '12345678901' }, '请填写正确手机号', '请填写正确手机号'],
  [{}, '请填写店员核销密码', ''],
  [typed(''), '请填写店员核销密码', '请填写店员核销密码'],
  [typed('12'), '请填写4位密码', '请填写4位密码'],
  [typed('0123'), '', ''],
  [{ ...typed('0123'), store_id: '' }, '请选择所在门店', '请选择所在门店'],
  [{ type: '' }, '请选择店员身份', '请选择店员身份'],
  [{ type: 1, store_id: '' }, '', ''],
])('a clerk with %j: new "%s", known "%s"', ({ isPasswordTyped = false, ...given }, whenNew, whenKnown) => {
  const check = (isNew: boolean) =>
    faultOf({ ...clerk, ...given }, { isNew, hasStores: true, isPasswordTyped })
  expect([check(true), check(false)]).toEqual([whenNew, whenKnown])
})

test('a stored password stays on the phone, and rights can be taken away', () => {
  const stored = { name: '顾西洲', type: '0', store_id: '5', password: '4321', status: '1' }
  const read = (power: string[]) => savedClerk(readClerk({ ...stored, power }, STORES), false)
  // The form has no switch for the last one.
  expect(read(['addsal', 'hxorder', 'delivergoods'])).toMatchObject({
    store_id: 5,
    status: 1,
    password: '',
    power: ['hxorder', 'addsal', 'delivergoods'],
  })
  expect(read([]).power).toEqual([])
  const changed = { ...readClerk({ ...stored, power: [] }, STORES), password: '0123' }
  expect(savedClerk(changed, true).password).toBe('0123')
  expect(savedClerk({ ...changed, type: 1 }, true)).toMatchObject({ password: '', store_id: 0 })
})
