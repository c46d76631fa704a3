import { kindOf, KINDS } from '../../src/components/goods/kinds.ts'
import type { GoodsDetail, GoodsRow, Sku, SpecGroup } from '../../src/components/goods/goods.ts'
import type { GoodsAnswer } from '../../src/components/goods/api.ts'
import { now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { Refusal, type Call } from '../theme.ts'

/** Carries what the goods page reads and what goods lists read. */
export type Goods = GoodsDetail &
  GoodsRow & {
    /** 10: nobody takes it back. */
    after_sales: 10 | 20
  }

export const createSku = (given: Partial<Sku> = {}): Sku => ({
  spec_sku_id: '',
  goods_price: '29.90',
  line_price: '0.00',
  stock_num: 200,
  is_use: true,
  ...given,
})

/**
 * The choices of a goods item and a SKU for every combination:
 * `createSpecs({ 杯型: ['中杯', '大杯'] }, ([cup]) => ({ goods_price: cup === '中杯' ? '18.00' : '22.00' }))`
 */
export const createSpecs = (
  groups: Record<string, string[]>,
  describe: (titles: string[]) => Partial<Sku> = () => ({}),
) => {
  const specData: SpecGroup[] = Object.entries(groups).map(([title, items], group) => ({
    spec_item: title,
    spec_item_list: items.map((item, index) => ({
      signid: (group + 1) * 10 + index + 1,
      spec_title: item,
      checked: false,
      disabled: false,
    })),
  }))
  const combinations = specData.reduce<SpecGroup['spec_item_list'][]>(
    (rows, { spec_item_list: items }) => rows.flatMap((row) => items.map((item) => [...row, item])),
    [[]],
  )
  const sku = combinations.map((items) => {
    const titles = items.map((item) => item.spec_title)
    const ids = items.map((item) => item.signid).join('_')
    return createSku({ spec_sku_id: ids, title: titles.join(' '), ...describe(titles) })
  })
  return { specData, sku }
}

let nextId = 9001
/** For goods that are listed without their sales. */
const salesOf = (id: number) => 60 + ((id * 379) % 940)

export interface GoodsGiven extends Partial<Goods> {
  /** One text for each picture: an emoji, or a few of which the first stands in front. */
  motifs?: string[]
}

/** A goods item that anybody can buy; prices and stock of a single SKU can be given at the top. */
export const createGoods = ({ motifs = ['🎁'], ...given }: GoodsGiven = {}): Goods => {
  const sku = given.sku ?? [
    createSku({
      goods_price: given.goods_price ?? '29.90',
      line_price: given.line_price ?? '0.00',
      stock_num: given.sku_count ?? 200,
    }),
  ]
  const goods_id = Number(given.goods_id ?? nextId++)
  const prices = sku.map(({ goods_price: price }) => Number(price))
  const stock = given.sku_count ?? sku.reduce((sum, { stock_num: count }) => sum + Number(count), 0)
  const lowest = Math.min(...prices).toFixed(2)
  const image = motifs.map((motif, place) => ({
    file_id: goods_id * 1000 + place,
    file_path: picture(motif),
  }))
  return {
    goods_id,
    goods_name: '时令礼盒',
    selling_point: '',
    image,
    goods_image: image[0]?.file_path ?? '',
    content: '',
    by_know: '',
    sale_type: 0,
    spec_type: sku.length > 1 ? 20 : 10,
    sku,
    sku_count: stock,
    stock_num: stock,
    has_sale: stock ? 0 : 1,
    goods_min_price: lowest,
    goods_price: lowest,
    line_price: sku[0].line_price,
    limit_buy: 20,
    limit_num: 0,
    surplus_quantity: 0,
    is_member_price: 0,
    is_member: 0,
    user_is_member: 0,
    member_exclusive: 0,
    is_like: 1,
    viewed: Math.round(Number(given.goods_sales ?? salesOf(goods_id)) / 3) + (goods_id % 40),
    is_sales: 1,
    goods_sales: salesOf(goods_id),
    is_stock: 0,
    spike_id: -1,
    group_id: -1,
    bargain_id: -1,
    free_id: -1,
    activity_type: 0,
    is_under: 10,
    goods_status: 10,
    is_open_sale: 0,
    hide_info: [],
    step_price: [],
    transport_type: KINDS.inStore.type,
    after_sales: 20,
    isexpress: 0,
    iszt: 0,
    run_errands: 0,
    bus_id: 1,
    goods_category: [],
    is_shopping_cart: 0,
    is_meal: 0,
    is_reservation: 0,
    is_pre_shopping: 0,
    is_distribution: 0,
    is_buy_and_give: 0,
    comment_data: [],
    comment_data_count: 0,
    share_title: given.goods_name,
    ...given,
  }
}

/** What a top-up usually asks for. */
export const PHONE_NUMBER = { txt: '充值手机号', type: 'input', tips: '请输入要充值的手机号' }

/** A goods item of the shop, and what its page shows besides the item itself. */
export interface Listing {
  goods: Goods
  more: Omit<GoodsAnswer, 'detail'>
  /** Prices of its SKUs during the flash sale; a SKU without one takes no part. */
  salePrices?: string[]
  /** When its flash sale by the hour began for the first time; it comes again and again. */
  firstSale?: number
  /** Only in the lists of what neighbours buy together. */
  isForNeighbours?: boolean
  /** Off the shelves of the city, but sold on pages of its own: at a table, or to new members. */
  isSoldApart?: boolean
  /** Sold as numbers and passwords, which the buyer gets at once. */
  isCard?: boolean
  /** What its buyer is asked for, to whom it is credited; a phone number when left out. */
  accounts?: (typeof PHONE_NUMBER)[]
  /** Ids of the stores that sell it, where not all of its merchant's do. */
  stores?: string[]
}

/** Stands in the lists of the city. */
export const isOnSale = ({ goods, isForNeighbours }: Listing) => goods.goods_status === 10 && !isForNeighbours

/** Anywhere: until its merchant takes it off sale or deletes it. */
export const isSold = ({ goods, isSoldApart }: Listing) =>
  goods.goods_status === 10 || (goods.goods_status === 20 && Boolean(isSoldApart))

/** Its sale has been announced for later. */
export const opensLater = ({ is_open_sale: isAnnounced, open_sale_time: time }: Goods) =>
  Boolean(Number(isAnnounced)) && Number(time) > now() * 1000

/** Points can pay a part of parcels, and of goods whose page promises it. */
export const takesPoints = ({ goods, more }: Listing) =>
  kindOf(goods).sending === 'chosen' || Boolean(more.balance)

/** Tickets and day trips. */
export const isForADay = (goods: Parameters<typeof kindOf>[0]) =>
  kindOf(goods).isBooked && !kindOf(goods).isStay

export const findListing = ({ shop }: Pick<Call, 'shop'>, goodsId: unknown) => {
  const listing = shop.goods.find(({ goods }) => String(goods.goods_id) === String(goodsId))
  if (!listing) throw new Refusal('商品不存在或已下架')
  return listing
}
