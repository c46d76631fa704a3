import type { Numeric } from '@/common/records'
import { throttle } from '@/common/timing'
import { isOn, isSame, listOf } from '@/common/values'
import type { PromotionGoods } from '@/components/dealer/api'

/** Goods as the cards of the partner pages show them. */
export interface GoodsCardRow {
  id: Numeric
  imgSrc: string
  title?: string
  price?: Numeric
  rebate?: Numeric
  collected: boolean
  link?: string
  /** In several kinds: what each costs, and brings. */
  sku: { name?: string; price?: Numeric; rebate?: Numeric }[]
}

export const goodsCardRow = (goods: PromotionGoods): GoodsCardRow => ({
  id: goods.goods_id,
  imgSrc: goods.file?.file_path ?? '',
  title: goods.goods_name,
  link: goods.link,
  price: goods.goods_price,
  rebate: goods.rebate_commission,
  collected: isOn(goods.collection),
  sku: isSame(goods.spec_type, 20)
    ? listOf(goods.sku).map(({ sku_title: name, goods_price: price, dealer_money: rebate }) => ({
        name,
        price,
        rebate,
      }))
    : [],
})

const WINDOW = 500

/**
 * Whoever taps through the tabs asks for the last one only: requests wait for the end of half a second, and those that
 * another one has followed by then are never sent.
 */
export const lastOfWindow = () => {
  const atEnd = throttle((send: () => void) => send(), WINDOW, { leading: false })
  return <Value>(request: () => Promise<Value>) =>
    new Promise<Value>((resolve, reject) => atEnd(() => request().then(resolve, reject)))
}
