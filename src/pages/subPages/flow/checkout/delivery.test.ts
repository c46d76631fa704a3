import { expect, test } from 'vitest'
import type { Address, PickUpStore, ShopOrder } from '../api'
import { deliveryAtStart, offeredDeliveries, receiptOf, type DeliveryKind } from './delivery'

test.each<[Record<string, string>, DeliveryKind]>([
  [{ transport_type: '20', is_express: '1', is_city: '1' }, 'city'],
  [{ transport_type: '100', is_express: '1' }, 'self'],
  [{ transport_type: '40', is_express: '1' }, ''],
  [{ transport_type: '30', is_express: '1' }, 'self'],
  [{ transport_type: '20', is_express: '1' }, 'express'],
  [{ transport_type: '20', is_zt: '1' }, 'self'],
  [{ transport_type: '90', is_express: '1' }, 'express'],
  [{ transport_type: '60' }, ''],
  [{ transport_type: '70' }, ''],
  [{ transport_type: '100' }, 'self'],
])('a checkout of %j starts with "%s"', (query, kind) => {
  expect(deliveryAtStart(query)).toBe(kind)
})

const ALL = { transport_type: '20', is_express: '1', is_zt: '1', run_errands: '1' }

test.each([
  [ALL, {}, 'express self city'],
  [ALL, { express_state: '20', self_state: 1, city_delivery_state: 0 }, 'self'],
  [{ ...ALL, run_errands: '0', is_city: '1' }, { city_delivery_state: '0' }, 'express self city'],
  [{ ...ALL, transport_type: '10' }, {}, ''],
])('of %j with %j are offered: %s', (query, states, kinds) => {
  expect(
    offeredDeliveries(query, states)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(kinds)
})

const address = { address_id: 7 } as Address
const store = { id: 3 } as PickUpStore
const shops = (...stores: (PickUpStore | null)[]) => stores.map((one) => ({ store: one }) as ShopOrder)

test.each<[string, Record<string, string>, DeliveryKind, object, boolean]>([
  ['sent, with an address', { transport_type: '20' }, 'express', { address }, false],
  ['sent, without one', { transport_type: '20' }, 'city', { store }, true],
  ['picked up, with a store', { transport_type: '20' }, 'self', { store }, false],
  ['picked up, without one', { transport_type: '20' }, 'self', { address }, true],
  ['used in a store', { transport_type: '10' }, 'self', {}, false],
  ['a sent ticket needs its address', { transport_type: '90', is_express: '1' }, 'express', {}, true],
  [
    'a cart with a store for every shop',
    { isCart: '1', is_zt: '1', transport_type: '10' },
    'self',
    { shops: shops(store, store) },
    false,
  ],
  [
    'a cart with one shop left out',
    { isCart: '1', is_zt: '1', transport_type: '10' },
    'self',
    { shops: shops(store, null) },
    true,
  ],
])('%s', (_, query, kind, chosen, isMissing) => {
  expect(receiptOf(query, kind, { shops: [], ...chosen }).isMissing).toBe(isMissing)
})
