import { kindOf } from '../../src/components/goods/kinds.ts'
import { currentGoods } from '../prices.ts'
import { Refusal } from '../theme.ts'
import type { Goods, Listing } from './goods.ts'
import type { OrderLine } from './orders.ts'

const CREDITED = '充值到账后不能撤回'

/** What to mind, by the way in which people get the goods. */
const noteOn = (goods: Goods) => {
  const kind = kindOf(goods)
  if (kind.sending === 'chosen') return '签收时请先看看有没有破损'
  if (kind.byLeader) return '提货时请先看看有没有破损'
  if (kind.isTopUp) return CREDITED
  if (kind.isTicket) return '仅限预订的日期使用'
  if (kind.isStay) return '请带上入住人的身份证'
  return kind.isBooked ? '请带上出行人的身份证' : '请在营业时间内使用'
}

/** The choice with that id, or the first one, at the price of this moment. */
export const skuOf = (listing: Listing, id: string | undefined, orderType = '1') => {
  const { sku: choices } = currentGoods(listing)
  const sku = choices.find((one) => String(one.spec_sku_id) === id) ?? choices[0]
  return orderType === '2' ? { ...sku, goods_price: sku.groups_price ?? sku.goods_price } : sku
}

/** Whether these goods still have the variant with that id. Where there is only one, nobody has chosen it. */
export const hasVariant = ({ goods: { sku } }: Listing, id: unknown) =>
  sku.length === 1 || sku.some((one) => String(one.spec_sku_id) === String(id))

/** Pieces that come free with so many: the rule for the most goes first, and each holds as often as it fits. */
const freeWith = ({ buy_and_give_rules: rules = [] }: Goods, count: number) => {
  let [free, rest] = [0, count]
  for (const { purchase, give } of [...rules].sort(
    (one, other) => Number(other.purchase) - Number(one.purchase),
  )) {
    free += Math.floor(rest / Number(purchase)) * Number(give)
    rest %= Number(purchase)
  }
  return free
}

export const needCount = (count: number) => {
  if (!Number.isInteger(count) || count < 1) throw new Refusal('购买数量有误')
  return count
}

export const lineOf = (
  listing: Listing,
  skuId: string | undefined,
  count: number,
  orderType?: string,
): OrderLine => {
  const { goods } = listing
  const sku = skuOf(listing, skuId, orderType)
  const free = freeWith(goods, needCount(count))
  return {
    goods_id: Number(goods.goods_id),
    goods_name: goods.goods_name,
    image: goods.image.slice(0, 1),
    goods_attr: sku.title ?? '',
    spec_sku_id: String(sku.spec_sku_id),
    bus_id: Number(goods.bus_id),
    price: String(sku.goods_price),
    count,
    ...(free && { free }),
    transport_type: Number(goods.transport_type),
    after_sales: goods.after_sales,
    by_know: [
      listing.isCard ? CREDITED : noteOn(goods),
      ...(free ? ['赠品需要和商品一起退回'] : []),
      '订单完成后可以申请发票',
    ]
      .map((note) => `<p>· ${note}</p>`)
      .join(''),
  }
}
