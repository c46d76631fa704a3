import { textInRoute, urlEncode } from '@/common/navigation'
import { isSame } from '@/common/values'
import type { GoodsDetail } from '@/components/goods/goods'
import type { StoreRecord } from '@/components/shop/api'
import type { HotelRoom } from './api'

/** To the checkout, which reads the nights off the page of the hotel. */
export const bookingRoute = (
  hotel: StoreRecord,
  room: HotelRoom,
  terms: Partial<GoodsDetail>,
  num: number,
) => {
  const query = {
    order_type: 1,
    goods_id: room.goods_id,
    goods_num: num,
    order_total_num: num,
    goods_sku_id: '0',
    transport_type: room.transport_type,
    isPreShopping: terms.is_pre_shopping,
    is_reservation: room.is_reservation,
    bus_id: hotel.bus_id,
    is_meal: terms.is_meal,
    meal_together_buy: terms.meal_together_buy,
    is_express: terms.isexpress,
    is_zt: terms.iszt,
    run_errands: terms.run_errands,
    goods_type: isSame(terms.is_member_price, 1) ? 'member_goods' : '',
    is_reservation_many: 1,
    storeId: hotel.id,
    storeBus: textInRoute(hotel.business_name ?? ''),
  }
  return `pages/subPages/flow/checkout?${urlEncode(query)}`
}
