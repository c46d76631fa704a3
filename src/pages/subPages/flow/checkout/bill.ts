import { defineComponent } from 'vue'
import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import type { BankOffer } from '../api'
import type { PriceRow } from './components/PriceBox.vue'
import { isFreightCoupon, showMoney } from './price'
import { submission } from './submission'

const bankAmount = ({
  type,
  discount_type: kind,
  reduce_money: off = '',
  return_money: back = '',
}: BankOffer) => {
  if (!isSame(type, 10)) return back
  return isSame(kind, 1) || !Array.isArray(off) ? String(off) : `${off[0]}~${off[1]}`
}

/** The amounts as the person reads them. */
export const bill = defineComponent({
  mixins: [submission],
  computed: {
    /** Points stand beside the order whenever some can be used. */
    hasPoints(): boolean {
      return Boolean(this.preview.max_integral && this.max_rebate_money) && !this.isMeal
    },
    pointsWord(): string {
      return this.settingData.balance?.integral_str || '积分'
    },
    priceRows(): PriceRow[] {
      return [
        { label: '小计', value: `${fromCents(this.orderGoodsPrice)}元` },
        ...(this.activeCardList.length && this.activeDiscountPrice ? [this.cardsRow] : this.savingRows),
        ...this.deliveryRows,
        ...(this.chosenCard && this.options.goods_type === 'member_goods'
          ? [{ label: '会员卡费用', value: `+${showMoney(this.chosenCard.card_price)}元` }]
          : []),
      ]
    },
    cardsRow(): PriceRow {
      const saving = fromCents(this.orderGoodsPrice - this.activeDiscountPrice)
      return { label: '活动卡优惠', value: `-${saving}元`, isSaving: true }
    },
    savingRows(): PriceRow[] {
      const { order_type: type, transport_type: transport, group_id: group, activityId } = this.options
      const { member_font: member, discount_font: discount } = this.memberDiyFont
      const hasMemberRow = toCents(this.member_coupon_price) !== 0 && (type === '1' || transport === '40')
      const hasCoupons = !group && !activityId && type !== '5' && this.couponNum > 0 && !this.isMeal
      const saving = (label: string, value: string, shows: boolean) =>
        shows ? [{ label, value: `-${value}元`, isSaving: true }] : []
      return [
        ...saving(`${member}${discount}`, String(this.member_coupon_price), hasMemberRow),
        ...saving(
          `${this.pointsWord}抵扣`,
          showMoney(this.max_rebate_money),
          this.hasPoints && this.is_integral_rebate,
        ),
        ...saving('团长优惠', fromCents(this.is_group_discount), this.is_group_discount > 0),
        ...(hasCoupons ? [{ label: '优惠', value: this.couponText, isSaving: true, opens: true }] : []),
      ]
    },
    couponText(): string {
      if (!this.selectCoupon) return `有${this.couponNum}个优惠可用`
      return `-${fromCents(this.price.cut)}元${isFreightCoupon(this.selectCoupon) ? '运费' : ''}`
    },
    deliveryRows(): PriceRow[] {
      const fee = (label: string, amount: Numeric) => ({
        label,
        value: this.address ? `+${showMoney(amount)}元` : '请先选择配送地址',
      })
      if (this.expressType === 'city') {
        return [fee('配送费用', this.express_city_price), fee('包装费', this.packing_fee)]
      }
      if (this.expressType !== 'express') return []
      const isOutside = this.address && !isSame(this.preview.intra_region, 1)
      const row = fee('配送费用', fromCents(this.price.expressFee))
      return [isOutside ? { ...row, value: '不在配送范围' } : row]
    },
    bankText(): string {
      const { bank } = this.preview
      // None comes as [] too.
      if (!bank || !Object.keys(bank).length || this.isCart) return ''
      return `${bank.bank_name?.[1] ?? ''}支付${isSame(bank.type, 10) ? '立減' : '可返现'}${bankAmount(bank)}元`
    },
    memberSavingText(): Numeric {
      if (!this.isMeal) return showMoney(this.memberOffer.coupon_price)
      return toCents(this.member_coupon_price) > 0
        ? (this.member_coupon_price ?? 0)
        : fromCents(this.cardSaving)
    },
  },
})
