import { defineComponent } from 'vue'
import { fromCents, toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import { isMissing, isOn, isSame } from '@/common/values'
import type { NavItem } from '@/components/template/PageNavBar2.vue'
import type CouponPopup from './components/CouponPopup.vue'
import {
  fetchMemberOffer,
  type ActivityCard,
  type MemberCard,
  type MemberOffer,
  type OrderPreview,
} from '../api'
import { bookings } from './bookings'
import { memberSaving } from './packages'
import {
  activityCardsPrice,
  offeredCoupons,
  priceOrder,
  type OfferLimits,
  type Offers,
  type OrderPrice,
} from './price'

const isZero = (amount: unknown) => !isMissing(amount) && !Number(amount)

/** What the order costs: coupons, points, member cards, activity cards. */
export const pricing = defineComponent({
  mixins: [bookings],
  data: () => ({
    order_total_price: '0.00' as Numeric,
    /** What the packages cost beyond it, in cents. */
    mealPirce: 0,
    express_price: '0.00' as Numeric,
    expressPriceFinally: -1 as Numeric,
    packing_fee: 0 as Numeric,
    express_city_price: 0 as Numeric,
    offers: { coupons: [], envelopes: [] } as Offers,
    selectCoupon: null as UserCoupon | null,
    showBottomPopup: false,
    is_integral_rebate: true,
    max_rebate_money: '' as Numeric,
    old_max_rebate_money: undefined as Numeric | undefined,
    member_coupon_price: undefined as Numeric | undefined,
    memberOffer: {} as MemberOffer,
    member_number: 0,
    chosenCard: null as MemberCard | null,
    cardPopupShow: false,
  }),
  computed: {
    is_group_discount(): Cents {
      const {
        is_commander_discount: isGranted,
        is_commander: isLeader,
        commander_discount: cut,
      } = this.preview.groups ?? {}
      const applies = this.options.order_type === '2' && isSame(isGranted, 1) && isOn(isLeader)
      return applies ? toCents(cut) : 0
    },
    activeDiscountPrice(): Cents {
      return activityCardsPrice(this.activeCardList, this.order_total_num, this.calendarData.dayLength)
    },
    price(): OrderPrice {
      return priceOrder({
        kind: this.expressType,
        orderType: this.options.order_type ?? '',
        goods: this.order_total_price,
        isPackage: this.isMeal,
        packages: this.mealPirce,
        expressFee: this.express_price,
        packageFee: this.expressPriceFinally,
        packingFee: this.packing_fee,
        cityFee: this.express_city_price,
        usesPoints: this.is_integral_rebate,
        pointsMoney: this.max_rebate_money,
        memberDiscount: this.member_coupon_price ?? 0,
        leaderDiscount: this.is_group_discount,
        cardPrice: this.chosenCard ? this.chosenCard.card_price : null,
        coupon: this.selectCoupon,
        cardsPrice: this.activeCardList.length ? this.activeDiscountPrice : undefined,
      })
    },
    /** Sent as it is shown: text, a number where activity cards pay. */
    actual_pay_price(): Numeric {
      const text = fromCents(this.price.payable)
      return this.activeCardList.length ? Number(text) : text
    },
    is_zero_price(): boolean {
      return this.price.payable === 0
    },
    orderGoodsPrice(): Cents {
      return toCents(this.order_total_price) + (this.isMeal ? this.mealPirce : 0)
    },
    offerLimits(): OfferLimits {
      return { kind: this.expressType, amount: this.price.couponAmount }
    },
    offered(): Offers {
      return offeredCoupons(this.offers, this.offerLimits)
    },
    couponNum(): number {
      return this.offered.coupons.length + this.offered.envelopes.length
    },
    couponTypeList(): NavItem[] {
      return [
        { id: 'is_use', title: `可用${this.appCoupon.coupon_title}` },
        { id: 'is_use_bonus', title: '可用红包' },
      ]
    },
    isMember(): boolean {
      return isSame(this.memberOffer.member_info?.is_member, 1)
    },
    /** What a member card would take off this order. */
    cardSaving(): Cents {
      if (this.isMeal) return memberSaving(this.mealData)
      const saving = toCents(this.memberOffer.coupon_price)
      return this.isCart ? saving : saving * this.order_total_num
    },
  },
  watch: {
    /** A chosen coupon lasts as long as it is offered, and takes off what the newest preview says. */
    offered({ coupons, envelopes }: Offers) {
      const id = this.selectCoupon?.user_coupon_id
      const offer = [...coupons, ...envelopes].find(({ user_coupon_id: one }) => isSame(one, id))
      if (offer) this.selectCoupon = offer
      else if (this.selectCoupon) this.doNotCouponTap(false)
    },
  },
  methods: {
    selectCouponTap(coupon: UserCoupon, closes = true) {
      this.selectCoupon = coupon
      if (closes) this.showBottomPopup = false
    },
    doNotCouponTap(closes = true) {
      this.selectCoupon = null
      ;(this.$refs.coupons as InstanceType<typeof CouponPopup> | undefined)?.clear()
      if (closes) this.showBottomPopup = false
    },
    togglePopupCoupon() {
      if (this.couponNum) this.showBottomPopup = !this.showBottomPopup
    },

    async getOrderCard(goodsId = '', skuId = '', count: Numeric = 1) {
      const { cart_indexes: keys = '' } = this.options
      const offer = await fetchMemberOffer({
        goods_id: goodsId,
        goods_sku_id: skuId,
        cart_indexes: parseKeys(keys),
        num: count,
      }).catch(() => null)
      if (offer) this.memberOffer = offer
    },
    /** With a card the points take off what they would for a member. */
    memberPoints({ integral_rebate_money_vip: points }: OrderPreview, fallback: Numeric) {
      return isMissing(points) ? fallback : points
    },
    select_card(card: MemberCard) {
      if (isSame(card.card_id, this.chosenCard?.card_id)) {
        this.chosenCard = null
        this.member_coupon_price = 0
        this.max_rebate_money = this.old_max_rebate_money ?? this.max_rebate_money
        return
      }
      if (!this.chosenCard) this.old_max_rebate_money = this.max_rebate_money
      this.applyCard(card)
    },
    applyCard(card: MemberCard) {
      this.chosenCard = card
      this.member_coupon_price = fromCents(this.cardSaving)
      this.max_rebate_money = this.memberPoints(this.preview, this.max_rebate_money)
    },
    /** A new preview brings its own amounts; a chosen card counts again on top of them. */
    takeAmounts(preview: OrderPreview) {
      this.order_total_price = preview.order_total_price ?? this.order_total_price
      this.express_price = fromCents(toCents(preview.express_price))
      this.expressPriceFinally = -1
      this.packing_fee = preview.packing_fee ?? 0
      this.express_city_price = preview.express_city_price ?? 0
      this.offers = { coupons: preview.coupon_list ?? [], envelopes: preview.coupon_list_no ?? [] }
      this.member_coupon_price = preview.member_coupon_price
      const points = preview.max_rebate_money ?? ''
      this.max_rebate_money = isZero(preview.member_coupon_price)
        ? points
        : this.memberPoints(preview, points)
      this.old_max_rebate_money = this.max_rebate_money
      const { chosenCard: chosen } = this
      const card = this.memberOffer.cardList?.find(({ card_id: id }) => isSame(id, chosen?.card_id))
      if (chosen && card) this.applyCard(card)
    },
    moreCardList() {
      this.member_number = this.member_number ? 0 : (this.memberOffer.cardList?.length ?? 0)
    },

    changeActiveCard(cards: ActivityCard[]) {
      this.activeCardList = cards
      this.doNotCouponTap(false)
    },
    setCardPopupList(cards: ActivityCard[]) {
      this.cardPopupList = cards
    },
  },
})

const parseKeys = (text: string): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
