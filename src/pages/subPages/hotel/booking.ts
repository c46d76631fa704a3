import { isSame } from '@/common/values'
import type { GoodsDetail } from '@/components/goods/goods'
import { checkoutRoute, goodsPurchase } from '@/components/purchase/checkoutRoute'
import type { StoreRecord } from '@/components/shop/api'
import type { HotelRoom } from './api'

/** To the checkout, which reads the nights off the page of the hotel. */
export const bookingRoute = (
  hotel: StoreRecord,
  room: HotelRoom,
  terms: Partial<GoodsDetail>,
  num: number,
) => {
  const { transport_type, is_reservation } = room
  const goods = { ...terms, goods_id: room.goods_id, bus_id: hotel.bus_id, transport_type, is_reservation }
  const purchase = goodsPurchase(goods, {
    count: num,
    startCount: num,
    skuId: '0',
    membership: isSame(terms.is_member_price, 1) ? 'member_goods' : undefined,
    isStay: true,
    store: { id: hotel.id ?? '', name: hotel.business_name ?? '' },
  })
  return checkoutRoute(purchase)
}
