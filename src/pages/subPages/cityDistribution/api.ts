import { app } from '@/common/app'
import type { Numeric } from '@/common/records'

/** A delivery by a courier of the city. */
export interface Delivery {
  status?: string
  status_text?: string
  add_time?: Numeric
  goto_time?: Numeric
  /** 2: the courier's name, phone and place are in the members that begin with `begin_`. */
  type?: Numeric
  real_name?: string
  mobile?: Numeric
  begin_username?: string
  begin_phone?: Numeric
  latitude?: Numeric
  longitude?: Numeric
  begin_lat?: Numeric
  begin_lng?: Numeric
  end_lat?: Numeric
  end_lng?: Numeric
  /** Kilometres between courier and buyer. */
  width?: Numeric
}

const ROUTE = 'citydelivery.Index/getOrderDetailMap'

export const fetchDelivery = async (order_id: string) =>
  (await app._postP<Delivery | null>(ROUTE, { order_id })).data ?? {}
