import { expect, test } from 'vitest'
import type { Merchant } from '@/components/merchant/api'
import { menuRoute, periodFigures, storeName, totalFigures } from './home'

const merchant: Merchant = {
  bus_id: 2,
  apply: { is_show: 1 },
  right: { seedata: 1 },
  storeList: [{ id: 304, name: '湖滨店' }],
}

test.each([
  ['check', 'check?type=3&store_id=', 'check?type=3&store_id=-1&mType=admin&bus_id=2'],
  ['clerk', 'list?bus_id=', 'list?bus_id=2'],
  ['matter', 'tables', 'tables?store_id=-1&bus_id=2'],
  ['parking_order', 'list?type=bus', 'list?type=bus&store_id=-1&bus_id=2'],
  ['reserve', 'appointment?bus_id=2', 'appointment?bus_id=2'],
  ['toString', 'anything', undefined],
])('the entry %s leads to its page', (id, link, route) => {
  expect(menuRoute({ id, link, title: '' }, merchant, -1)).toBe(route)
})

test('orders need the right, however it is written, and a clerk is told from an administrator', () => {
  const entry = { id: 'check', link: 'check?store_id=', title: '' }
  const routeWith = (seedata: unknown) => menuRoute(entry, { ...merchant, right: { seedata } }, -1)
  expect([1, '1', true].map(routeWith).every(Boolean)).toBe(true)
  expect([0, '0', false, '', undefined].map(routeWith).some(Boolean)).toBe(false)
  expect(menuRoute(entry, { ...merchant, apply: undefined }, 304)).toContain('mType=assistant')
})

test.each([
  [merchant, -1, '所有门店'],
  [merchant, '304', '湖滨店'],
  [{ ...merchant, storeList: [], store: { id: 305, name: '城西店' } }, 305, '城西店'],
  [{}, '', '所有门店'],
])('the current store is named', (record, id, name) => {
  expect(storeName(record, id)).toBe(name)
})

test('the operator chooses the groups of figures; what is missing reads 0.00', () => {
  const record: Merchant = {
    sales_data: ['1', '2'],
    data_mode: 1,
    code: { already_code: '3', orderCodeNum: 0, cumulative: { orderSelfCheckedMoney: '56.10' } },
  }
  expect(periodFigures(record).map(({ figures }) => figures.map(([, value]) => value))).toEqual([
    ['0.00', '3', '0.00'],
    ['0.00', '0.00', '0.00'],
  ])
  expect(totalFigures({ ...record, sales_data: ['2'] })[0].figures).toEqual([
    ['自提单数', '0.00'],
    ['自提金额', '56.10'],
  ])
})
