import type { PurchaseTerms } from '@/components/purchase/goodsCheckout'
import type { StoreRecord } from '@/components/shop/api'

/** What the checkout hears of a booking; it reads the nights off the page of the hotel. */
export const bookingTerms = (hotel: StoreRecord, num: number): PurchaseTerms => ({
  merchantId: hotel.bus_id,
  count: num,
  startCount: num,
  isStay: true,
  store: { id: hotel.id ?? '', name: hotel.business_name ?? '' },
})
