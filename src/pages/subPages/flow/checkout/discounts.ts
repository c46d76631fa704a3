import { fromCents, toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isMissing, isSame, readJson } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'
import { fetchMemberOffer, type MemberCard, type MemberOffer, type OrderPreview } from '../api'
import { isPackageOrder } from './order'
import type { OrderedGoods } from './orderedGoods'
import { memberSaving } from './packages'

const isZero = (amount: unknown) => !isMissing(amount) && !toCents(amount)

/** For members the points may take off another sum. */
const memberPoints = ({ integral_rebate_money_vip: points }: OrderPreview, fallback: Numeric) =>
  isMissing(points) ? fallback : points

type Counted = Pick<OrderedGoods, 'mealData' | 'order_total_num'>

/** What members pay less, also those who become one with this order, and what points take off. */
export class Discounts {
  memberOffer: MemberOffer = {}
  /** A member card that is bought with the order. */
  chosenCard: MemberCard | null = null
  member_coupon_price?: Numeric
  is_integral_rebate = true
  max_rebate_money: Numeric = ''
  private old_max_rebate_money: Numeric = ''
  private query: LoadOptions = {}

  open(query: LoadOptions) {
    this.query = query
    this.getOrderCard()
  }

  get isMember() {
    return isSame(this.memberOffer.member_info?.is_member, 1)
  }

  /** Points stand beside the order whenever some can be used. */
  hasPoints({ max_integral: points }: OrderPreview) {
    return Boolean(points) && toCents(this.max_rebate_money) > 0 && !isPackageOrder(this.query)
  }

  usePoints(isOn: boolean) {
    this.is_integral_rebate = isOn
  }

  private async getOrderCard() {
    const { goods_id = '', goods_sku_id = '', goods_num: num = 1, cart_indexes = '' } = this.query
    const purchase = { goods_id, goods_sku_id, cart_indexes: readJson(cart_indexes, cart_indexes), num }
    const offer = await fetchMemberOffer(purchase).catch(() => null)
    if (offer) this.memberOffer = offer
  }

  /** What a member card would take off this order. */
  cardSaving({ mealData, order_total_num: count }: Counted): Cents {
    if (isPackageOrder(this.query)) return memberSaving(mealData)
    const saving = toCents(this.memberOffer.coupon_price)
    return this.query.isCart === '1' ? saving : saving * count
  }

  /** A new answer brings its own amounts; a chosen card counts again on top of them. */
  take(data: OrderPreview, goods: Counted, preview: OrderPreview) {
    const points = data.max_rebate_money ?? ''
    this.member_coupon_price = data.member_coupon_price
    this.max_rebate_money = isZero(data.member_coupon_price) ? points : memberPoints(data, points)
    this.old_max_rebate_money = this.max_rebate_money
    const card = this.memberOffer.cardList?.find(({ card_id: id }) => isSame(id, this.chosenCard?.card_id))
    if (card) this.applyCard(card, goods, preview)
  }

  select_card(card: MemberCard, goods: Counted, preview: OrderPreview) {
    if (isSame(card.card_id, this.chosenCard?.card_id)) {
      this.chosenCard = null
      this.member_coupon_price = 0
      this.max_rebate_money = this.old_max_rebate_money
      return
    }
    if (!this.chosenCard) this.old_max_rebate_money = this.max_rebate_money
    this.applyCard(card, goods, preview)
  }

  /** The count has gone back. */
  recount(goods: Counted, preview: OrderPreview) {
    if (this.chosenCard) this.applyCard(this.chosenCard, goods, preview)
  }

  private applyCard(card: MemberCard, goods: Counted, preview: OrderPreview) {
    this.chosenCard = card
    this.member_coupon_price = fromCents(this.cardSaving(goods))
    this.max_rebate_money = memberPoints(preview, this.max_rebate_money)
  }

  /** Packages that were chosen since the last answer. */
  countPackages({ mealData }: Counted) {
    const isMemberBuying = this.isMember && this.query.goods_type === 'member_goods'
    const saves = Boolean(this.chosenCard) || isMemberBuying
    this.member_coupon_price = fromCents(saves ? memberSaving(mealData) : 0)
  }
}
