import type { Shop } from '../shop.ts'
import { themeMemory, type Call } from '../theme.ts'
import { isOnSale } from './goods.ts'

/** One campaign in the hub. */
export interface HubItem {
  to_path: string
  /** 1 lottery, 2 likes contest, 5 purchase that is paid back. */
  type: number
  cover: string
  title: string
  tips?: string
  sub_title?: string
  num?: string
  price?: string
  status_text?: { txt: string; bg_color: string; color: string }[]
  stores?: { cover: string; name: string }[]
  [member: string]: unknown
}

/** The hub's tabs: themes add theirs while the shop is composed, and answer the route `api` with a `pageOf` items. */
export const hubTabs = themeMemory(() => [] as { key: string; value: string; api: string; sort: number }[])

const CHIPS = {
  open: { bg_color: '#fff0ee', color: '#c62f26' },
  won: { bg_color: '#fff4dc', color: '#8a5a00' },
  over: { bg_color: '#f0f1f3', color: '#6b7079' },
}

export const chip = (txt: string, kind: keyof typeof CHIPS) => ({ txt, ...CHIPS[kind] })

/** Merchants that sponsor a campaign. */
export const sponsorsOf = ({ shop }: Pick<Call, 'shop'>, ids: number[]) =>
  shop.businesses.filter(({ id }) => ids.includes(id)).map(({ logo, name }) => ({ cover: logo, name }))

/** What can be bought on a campaign's page. */
export const goodsBeside = (shop: Shop) =>
  shop.goods
    .filter(isOnSale)
    .slice(0, 3)
    .map(({ goods }) => ({
      goods_id: goods.goods_id,
      goods_name: goods.goods_name,
      image: goods.goods_image,
      goods_price: goods.goods_price,
      line_price: goods.line_price,
    }))
