import { toCents, type Cents } from '@/common/money'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { isMissing, isSame, readJson } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'
import { fetchMemberOffer, type MemberCard, type MemberOffer, type OrderPreview } from '../api'
import { isPackageOrder } from './order'
import type { OrderedGoods } from './orderedGoods'
import { memberSaving } from './packages'

const isZero = (amount: unknown) => !isMissing(amount) && !toCents(amount)

type Counted = Pick<OrderedGoods, 'packages' | 'order_total_num' | 'areAsOpened'>

/** What members pay less, also those who become one with this order, and what points take off. */
export class Discounts {
  memberOffer: MemberOffer = {}
  /** Of a member card that is bought with the order. */
  cardId: Numeric = ''
  is_integral_rebate = true
  private query: LoadOptions = {}
  private offers = new Newest()

  open(query: LoadOptions) {
    this.query = query
    this.getOrderCard()
  }

  get isMember() {
    return isSame(this.memberOffer.member_info?.is_member, 1)
  }

  /** Gone with the offer, and at its price of today. */
  get chosenCard(): MemberCard | undefined {
    return this.memberOffer.cardList?.find(({ card_id: id }) => isSame(id, this.cardId))
  }

  usePoints(isOn: boolean) {
    this.is_integral_rebate = isOn
  }

  select_card({ card_id: id }: MemberCard) {
    this.cardId = isSame(id, this.cardId) ? '' : id
  }

  async getOrderCard() {
    const { goods_id = '', goods_sku_id = '', goods_num: num = 1, cart_indexes = '' } = this.query
    const purchase = { goods_id, goods_sku_id, cart_indexes: readJson(cart_indexes, cart_indexes), num }
    const isNewest = this.offers.next()
    const offer = await fetchMemberOffer(purchase).catch(() => null)
    if (offer && isNewest()) this.memberOffer = offer
  }

  /** Only ordinary orders know members. */
  private get knowsMembers() {
    return this.query.order_type === '1'
  }

  /** What a member card would take off this order. */
  cardSaving({ packages, order_total_num: count }: Counted): Cents {
    const isOffered =
      this.query.goods_type === 'member_goods' && this.memberOffer.member_info && !this.isMember
    if (!isOffered || !this.knowsMembers) return 0
    if (isPackageOrder(this.query)) return memberSaving(packages)
    const saving = toCents(this.memberOffer.coupon_price)
    return this.query.isCart === '1' ? saving : saving * count
  }

  /** What it costs less for a member, or for somebody who becomes one with it. */
  saving(goods: Counted, { member_coupon_price: saving }: OrderPreview): Cents {
    if (this.chosenCard) return this.cardSaving(goods)
    if (!this.knowsMembers) return 0
    if (goods.areAsOpened) return toCents(saving)
    return this.isMember && this.query.goods_type === 'member_goods' ? memberSaving(goods.packages) : 0
  }

  /** What points take off: for members it may be another sum. Packages take none. */
  max_rebate_money({
    member_coupon_price: saving,
    max_rebate_money: points = '',
    integral_rebate_money_vip: forMembers,
  }: OrderPreview): Numeric {
    if (isPackageOrder(this.query)) return ''
    const isForMembers = Boolean(this.chosenCard) || !isZero(saving)
    return isForMembers && !isMissing(forMembers) ? forMembers : points
  }
}
