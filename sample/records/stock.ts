import { kindOf } from '../../src/components/goods/kinds.ts'
import { now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { TIPS } from './communityGoods.ts'
import { findListing, isSold, opensLater, type Goods, type Listing } from './goods.ts'
import { skuOf } from './orderLines.ts'
import { piecesIn, type OrderLine } from './orders.ts'

const faultOf = (listing: Listing) => {
  const { goods_id, validity, validity_starttime: days } = listing.goods
  if (!isSold(listing)) return '已下架'
  if (TIPS[Number(goods_id)]) return TIPS[Number(goods_id)]
  if (opensLater(listing.goods)) return '还未开售'
  return Number(validity) === 30 && Number(days?.[1]) < now() * 1000 ? '已过有效期' : ''
}

/** Why nobody can have so many of them now. Only a part of them may be for groups. */
export const stockFault = (shop: Shop, lines: OrderLine[], isForGroup = false) =>
  lines.flatMap(({ goods_id, spec_sku_id, goods_name, free }) => {
    const listing = findListing({ shop }, goods_id)
    const fault = faultOf(listing)
    if (fault) return `“${goods_name}”${fault}`
    const wanted = lines.filter((one) => one.goods_id === goods_id && one.spec_sku_id === spec_sku_id)
    const { stock_num, groups_stock = stock_num } = skuOf(listing, spec_sku_id)
    const left = isForGroup ? Math.min(Number(stock_num), Number(groups_stock)) : Number(stock_num)
    return left < wanted.reduce((sum, line) => sum + piecesIn(line), 0)
      ? `${goods_name}库存不足${free ? '（含赠品）' : ''}`
      : []
  })[0]

/** The first pieces cost less, and the last ones are sold last: also once some have come back. */
const countTiers = ({ step_price: tiers = [] }: Goods, count: number) => {
  let left = tiers.reduce((sum, tier) => sum + Number(tier.number), -count)
  for (const tier of [...tiers].reverse()) {
    const size = Number(tier.upper_limit) - Number(tier.lower_limit) + 1
    tier.number = Math.min(size, Math.max(0, left))
    left -= tier.number
  }
  const current = tiers.find((tier) => Number(tier.number))
  for (const tier of tiers) tier.type = tier === current ? 1 : tier.number ? 3 : 2
}

/** Pieces that leave the shelf; below 0 those that come back. */
export const takeStock = (shop: Shop, line: OrderLine, count: number) => {
  const { goods_id, spec_sku_id } = line
  const { goods } = findListing({ shop }, goods_id)
  goods.goods_sales = Number(goods.goods_sales) + count
  // Rooms are free again the next day.
  if (kindOf(line).isStay) return
  const rest = (stock: unknown) => Math.max(0, Number(stock) - count)
  const sku = goods.sku.find(({ spec_sku_id: id }) => String(id) === spec_sku_id)
  if (sku) sku.stock_num = rest(sku.stock_num)
  // Some variants are not for groups.
  if (sku?.groups_stock !== undefined && sku.is_use !== false) sku.groups_stock = rest(sku.groups_stock)
  goods.sku_count = rest(goods.sku_count)
  goods.stock_num = rest(goods.stock_num)
  countTiers(goods, count)
}
