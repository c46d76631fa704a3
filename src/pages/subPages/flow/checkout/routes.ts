import type { Numeric } from '@/common/records'
import type { Purchase } from '@/components/purchase/checkoutRoute'
import type { Address } from '../api'

/** Where the person goes from the checkout. */

export const paidRoute = (purchase: Purchase, orderId: Numeric, price: Numeric) => {
  const order = `order_id=${orderId}`
  const goods = purchase.isCart ? undefined : purchase
  const goodsId = `goods_id=${goods?.goodsId ?? ''}`
  const link = () => {
    if (goods?.freeBillId)
      return `pages/subPages/myfreeBill/miandiansuccess?${goodsId}&free_id=${goods.freeBillId}&${order}`
    if (purchase.orderType === 'group') return `pages/subPages/groups/index/index?${order}`
    const { appointment } = goods ?? {}
    const when = appointment && (appointment === 'before' ? 1 : 2)
    const booking = `is_reservation=${appointment ? 1 : ''}&isPreShopping=${when ?? ''}`
    return `pages/subPages/flow/success?${goodsId}&${order}&pay_price=${price}&${booking}`
  }
  return `${link()}${purchase.isCart && purchase.isCommunity ? '&cgp=1' : ''}`
}

export const addressRoute = (address: Address | null, hasSome: boolean) =>
  hasSome
    ? `pages/subPages/address/index?from=flow&choose_id=${address?.address_id ?? 'false'}`
    : 'pages/subPages/address/create'

export const storeRoute = (storeId: Numeric | undefined, business: Numeric | undefined, goodsId: Numeric) => {
  const query = `&bus_id=${business ?? ''}&goods_id=${goodsId}&bustypeid=1`
  return `pages/subPages/store/list?${query}${storeId ? `&store_id=${storeId}` : ''}`
}
