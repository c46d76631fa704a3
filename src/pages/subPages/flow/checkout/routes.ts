import { textInRoute, urlEncode } from '@/common/navigation'
import type { Numeric } from '@/common/records'
import type { LoadOptions } from '@/platform/routes'
import type { Address } from '../api'

/** Where the person goes from the checkout. */

export const paidRoute = (query: LoadOptions, orderId: Numeric, price: Numeric) => {
  const { goods_id = '', free_id, order_type, is_reservation = '', isPreShopping = '', cgp } = query
  const order = `order_id=${orderId}`
  const link = () => {
    if (free_id) {
      return `pages/subPages/myfreeBill/miandiansuccess?goods_id=${goods_id}&free_id=${free_id}&${order}`
    }
    if (order_type === '2') return `pages/subPages/groups/index/index?${order}`
    const booking = `is_reservation=${is_reservation}&isPreShopping=${isPreShopping}`
    return `pages/subPages/flow/success?goods_id=${goods_id}&${order}&pay_price=${price}&${booking}`
  }
  return `${link()}${cgp === '1' ? '&cgp=1' : ''}`
}

export const addressRoute = (address: Address | null, hasSome: boolean) =>
  hasSome
    ? `pages/subPages/address/index?from=flow&choose_id=${address?.address_id ?? 'false'}`
    : 'pages/subPages/address/create'

export const storeRoute = (storeId: Numeric | undefined, business: Numeric | undefined, goodsId: Numeric) => {
  const query = `&bus_id=${business ?? ''}&goods_id=${goodsId}&bustypeid=1`
  return `pages/subPages/store/list?${query}${storeId ? `&store_id=${storeId}` : ''}`
}

export interface Appointment {
  goods_id: Numeric
  goods_sku_id: Numeric
  bus_id?: Numeric
  time: string
  store: string
  remark: string
  /** Of a package. */
  index?: number
}

export const appointmentRoute = ({ store, remark, index, ...appointment }: Appointment) => {
  const query = urlEncode({ ...appointment, type: 1, store: textInRoute(store), remark: textInRoute(remark) })
  const item = index === undefined ? '' : `&is_meal=1&index=${index}`
  return `pages/subPages/subscribe/confirm?${query}${item}`
}
