import { pageLink } from '@/platform/routes'
import type { Numeric, PageOf } from '@/common/records'
import { isMissing, isSame, toNumber } from '@/common/values'
import type { PurchaseTerms } from '@/components/purchase/goodsCheckout'
import type { BusinessStore } from '@/components/shop/stores'
import {
  isGoods,
  PAGE,
  type FreeBillItem,
  type FreeBillParticipant,
  type Person,
  type Promotion,
} from './api'

/** The campaign's goods and cards; what friends have bought; one's own purchases before and after they are paid back. */
export type ListKind = 'campaign' | 'friends' | 'running' | 'done'

interface CardView {
  /** Above the picture. */
  person?: Person
  /** Whom a purchase counts for. */
  referee_id?: Numeric
  /** Whom a scanned code counts for. */
  helped?: Person
  isPaidBack: boolean
}

/** `self` is whoever looks at the list: his own purchases don't always name him. */
export const cardView = (item: FreeBillItem, kind: ListKind, self: Person): CardView => {
  const [first] = item.order ?? []
  const { user, mid } = item
  if (kind === 'campaign') {
    return { person: first?.user, helped: first?.user, referee_id: first?.mid, isPaidBack: false }
  }
  if (kind === 'friends') return { person: user ?? {}, referee_id: mid, isPaidBack: false }
  if (kind === 'running') {
    return { person: user ?? self, helped: user ?? self, referee_id: mid, isPaidBack: false }
  }
  return { helped: user ?? self, isPaidBack: isSame(item.status, 2) }
}

/** For whom this purchase counted; 0 yuan are told too. */
export const helpedLine = ({ pid_nickName, return_money }: FreeBillItem) =>
  isMissing(return_money) ? '' : `本单为(${pid_nickName ?? ''})免单${return_money}元`

export const purchaseLink = (
  item: Pick<FreeBillItem, 'is_goods' | 'goods_id' | 'card_id' | 'free_id'>,
  referee?: Numeric,
) => {
  const { goods_id, card_id, free_id } = item
  const referee_id = referee || ''
  return isGoods(item)
    ? pageLink('pages/subPages/goods/index/index', { goods_id, free_id, referee_id })
    : pageLink('pages/subPages/card/createOrder', { card_id, free_id, referee_id, from: 'free' })
}

/** Addresses are seen and kept by others: this one says where the merchants are and what is bought, nothing of people. */
export const mapLink = (merchants: Partial<BusinessStore>[], item: FreeBillItem) => {
  const { is_goods, goods_id, card_id, free_id, order = [] } = item
  const places = merchants.map(({ lat, lng }) => ({ lat, lng }))
  const offer = { is_goods, goods_id, card_id, free_id, order: order.slice(0, 1).map(({ mid }) => ({ mid })) }
  const [businessData, shown] = [places, offer].map((record) => JSON.stringify(record))
  return pageLink('pages/subPages/myfreeBill/indexmap', { businessData, item: shown })
}

export const isWaiting = ({ status }: FreeBillParticipant) => isSame(status, 1)

export const queueText = ({ id_sort: place }: FreeBillParticipant) => {
  if (isMissing(place)) return ''
  return isSame(place, 1) ? '即将进入免单流程' : `等待${toNumber(place) - 1}位`
}

/** How many are still to buy; `word` is the campaign's own. */
export const shortfall = (
  { surplus_share_num: count }: Pick<FreeBillItem, 'surplus_share_num'>,
  word = '',
  before = '差',
) => (isMissing(count) ? '' : `${before}${count}${word}`)

const keyOf = ({ is_goods, goods_id, card_id }: FreeBillItem) =>
  isSame(is_goods, 1) ? `goods ${goods_id}` : `card ${card_id}`

/**
 * The pages behind the first one, which came with the campaign and has another size: none brings an item again, and
 * none is left out.
 */
export const pagesBehind =
  (first: FreeBillItem[], fetchPage: (page: number) => Promise<PageOf<FreeBillItem>>) =>
  async (page: number) => {
    const known = new Set(first.map(keyOf))
    const covered = Math.floor(first.length / PAGE)
    const sheet = await fetchPage(covered + page - 1)
    const data = sheet.data.filter((item) => !known.has(keyOf(item)))
    return { ...sheet, data, last_page: toNumber(sheet.last_page) - covered + 1 }
  }

/** What the checkout is told when goods of the campaign are bought once more. */
export const repeatedTerms = ({ free_id, goods_num, goods_sku_id }: Promotion): PurchaseTerms => ({
  orderType: 'freeBill',
  freeBillId: free_id,
  count: toNumber(goods_num),
  skuId: goods_sku_id || undefined,
})
