import type { Numeric } from '@/common/records'
import { firstImage, pictureOf, toNumber } from '@/common/values'
import type { OfferItem as Item, PayMarketing } from '../api'

/** What a card of the lists shows. */
export interface OfferItem {
  id?: Numeric
  type?: Numeric
  imgUrl?: string
  label?: string
  title?: string
  desc?: string
  /** Of a card: what it is printed on. */
  bgUrl?: string
  price?: Numeric
  priceLine?: Numeric
  groupNum?: Numeric
  endTime?: string
  giftBusinessNum?: Numeric
  num?: Numeric
  periods?: Numeric
}

export interface Reward {
  id: Numeric
  title: string
  /** 1 unlocked by sharing, 2 ready, 3 received. */
  btnType: number
}

export interface Offer {
  image: string
  url: string
  /** Nothing below the picture for activities that the app does not know. */
  list: 'goods' | 'lottery' | 'cards' | ''
  items: OfferItem[]
}

/** Price and crossed-out price by activity: 1 flash sale, 2 group, 3 bargain, 6 gift pack, 7 package. */
const PRICES: Record<number, (item: Item) => [price?: Numeric, before?: Numeric]> = {
  1: (item) => [item.price, item.old_price],
  2: (item) => [item.groups_price, item.original_price],
  3: (item) => [item.bargain_price, item.goods_price],
  6: (item) => [item.goods_price],
  7: (item) => [item.goods_price, item.line_price],
}

const goodsItem = (type: number, item: Item): OfferItem => {
  const [price, priceLine] = PRICES[type](item)
  return {
    id: item.goods_id,
    type,
    imgUrl: item.file || firstImage(item.image),
    title: item.goods_name,
    price,
    priceLine,
    groupNum: item.group_number ?? '',
    endTime: item.end_time,
  }
}

const lotteryItem = (item: Item): OfferItem => ({
  id: item.luck_id,
  imgUrl: pictureOf(item.image),
  label: '抽奖',
  title: item.luck_title,
  num: item.num ?? 0,
  periods: item.period_id,
})

const cardItem = (item: Item): OfferItem => ({
  id: item.card_class_id,
  title: item.alias_title,
  desc: item.name,
  bgUrl: firstImage(item.image),
})

export const offerOf = (relation: NonNullable<PayMarketing['relation']>[number]): Offer => {
  const { relation_picture: image, relation_url: url } = relation
  const data = relation.data ?? []
  const type = toNumber(relation.relation_type)
  if (type === 4) return { image, url, list: 'lottery', items: data.map(lotteryItem) }
  if (type === 5) return { image, url, list: 'cards', items: data.map(cardItem) }
  if (!(type in PRICES)) return { image, url, list: '', items: [] }
  return { image, url, list: 'goods', items: data.map((item) => goodsItem(type, item)) }
}

const LABELS: Record<string, (item: OfferItem) => string> = {
  1: () => '秒杀',
  2: ({ groupNum = '' }) => `${groupNum}人团`,
  3: () => '砍价',
  6: () => '礼包',
  7: () => '套餐',
}

export const labelOf = (item: OfferItem) => LABELS[String(item.type)]?.(item) ?? item.label ?? ''

export interface PriceLines {
  before: string
  price: Numeric
  after: string
  /** Second line; struck through where it is an old price. */
  second: string
  isOldPrice: boolean
}

/** How each activity words its price; nothing for one that the app does not know. */
export const priceLines = (item: OfferItem): PriceLines | null => {
  const { price = '', priceLine = '', endTime = '', giftBusinessNum: shops } = item
  const old = (label: string) => ({
    second: toNumber(priceLine) > 0 ? `${label}：¥${priceLine}` : '',
    isOldPrice: true,
  })
  const lines: Record<string, PriceLines> = {
    1: { before: '秒杀价：￥', price, after: '', ...old('原价') },
    2: { before: '拼团价：￥', price, after: '', ...old('单购买价') },
    3: { before: '已砍：￥', price, after: '', second: endTime && `${endTime}结束`, isOldPrice: false },
    6: { before: '￥', price, after: '', second: shops ? `共${shops}家店铺可用` : '', isOldPrice: false },
    7: { before: '￥', price, after: '起', ...old('原价') },
  }
  return lines[String(item.type)] ?? null
}
