import type { Numeric } from '@/common/records'
import { firstImage } from '@/common/values'
import type { Introduction, MerchantRow, NearbyRow } from './api'

/** What the directory shows, of a merchant and of a store alike. */
export interface ShopEntry {
  /** The merchant. */
  bus_id: Numeric
  name?: string
  address?: string
  /** Kilometres. */
  width?: Numeric
  logo: string
  viewed?: Numeric
  describe?: string
  /** A goods item to start with; without one the picture is the merchant's own. */
  goods?: { goods_id: Numeric; goods_name: string; price?: Numeric }
  picture: string
}

const introduce = ({ logo, viewed, goods, bgimg, describe }: Introduction = {}) => {
  const first = goods?.[0]
  const offer = first?.goods_id
    ? { goods_id: first.goods_id, goods_name: first.goods_name, price: first.sku?.[0]?.goods_price }
    : undefined
  const picture = firstImage(offer ? first?.image : bgimg)
  return { viewed, describe, logo: firstImage(logo), goods: offer, picture }
}

export const fromMerchant = (row: MerchantRow): ShopEntry => {
  const first = row.store?.[0]
  const place = { address: first?.address, width: first?.width ?? row.width }
  return { ...introduce(row), ...place, bus_id: row.id, name: row.name }
}

export const fromStore = ({ bus_id, name, address, width, business }: NearbyRow): ShopEntry => ({
  ...introduce(business),
  bus_id,
  name,
  address,
  width,
})
