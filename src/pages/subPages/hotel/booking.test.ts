import { expect, test } from 'vitest'
import { safeDecode } from '@/common/util'
import { checkoutRoute, goodsPurchase } from '@/components/purchase/checkoutRoute'
import { parseRoute } from '@/platform/routes'
import { bookingTerms } from './booking'

const hotel = { id: 1113, bus_id: 113, business_name: 'A&B 酒店 100%' }
const room = { goods_id: 3121, transport_type: 80, is_reservation: 0 }

test('the checkout hears of the room, how many of it, and of the hotel by its whole name', () => {
  const { options } = parseRoute(checkoutRoute(goodsPurchase(room, bookingTerms(hotel, 3))))
  expect({ ...options, storeBus: safeDecode(options.storeBus) }).toEqual({
    order_type: '1',
    goods_id: '3121',
    goods_num: '3',
    order_total_num: '3',
    transport_type: '80',
    bus_id: '113',
    is_reservation_many: '1',
    storeId: '1113',
    storeBus: 'A&B 酒店 100%',
  })
})
