import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { storage } from '@/platform/storage'

/** The cart of one store, for its deliveries or its tables; without it the person's ordinary one is meant. */
export interface StoreCart {
  store_id: Numeric
  cart_type: 'store_wm' | 'store_scan'
}

export interface CartItem extends Partial<StoreCart> {
  goods_id: Numeric
  goods_sku_id?: Numeric
}

/** Adds so many pieces, or takes them out. */
export const changeCart = (item: CartItem, difference: number) =>
  app._postP(difference > 0 ? 'cart/add' : 'cart/sub', { ...item, goods_num: Math.abs(difference) })

/** Whoever has no account may look into a cart, an empty one, without being sent to the login. */
export const asVisitor = () => (storage.get('token') ? {} : { no_login: 1 })
