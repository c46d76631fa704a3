import { defineComponent } from 'vue'
import type { Numeric } from '@/common/records'
import type { Stay } from '@/common/stay'
import { isSame, toNumber } from '@/common/values'
import type { FormField } from '@/components/page/form/fields'
import type { LoadOptions } from '@/platform/routes'
import type {
  Address,
  Leader,
  OrderGoods,
  OrderPreview,
  PickUpStore,
  ShopOrder,
  VerificationRange,
} from '../api'
import type { RechargeField } from './checks'
import { isBooking, type Delivery, type DeliveryKind } from './delivery'
import { isAtLimit, type Purchase } from './limits'
import { isPackageOrder } from './order'
import type { PackageItem } from './packages'

const readFields = (template?: string): RechargeField[] => {
  try {
    const fields: unknown = JSON.parse(template ?? '[]')
    return Array.isArray(fields) ? (fields as RechargeField[]) : []
  } catch {
    return []
  }
}

/** What is bought, how it is received, and what the buyer has typed. The appointment page writes here too. */
export const purchase = defineComponent({
  data: () => ({
    options: {} as LoadOptions,
    /** Every answer of the back end is laid over the ones before. */
    preview: {} as OrderPreview,
    hasPreview: false,
    error: '',
    expressType: 'express' as DeliveryKind,
    navList: [] as Delivery[],
    address: null as Address | null,
    store: null as PickUpStore | null,
    order_total_num: 1,
    verification: null as VerificationRange | null,
    mealData: [] as PackageItem[],
    name: '',
    phone: '',
    remark: '',
    time: '',
    endTime: '',
    storeId: '' as Numeric,
    storeBus: '',
    remarkSub: '',
    /** Set by the appointment page: coming back must not undo what it wrote. */
    back: false,
    calendarData: {} as Stay,
    form_id: '' as Numeric,
    diyDatas: [] as FormField[],
    noRefundchecked: false,
    extraForm: { yqd_template: [] as string[] },
  }),
  computed: {
    isCart(): boolean {
      return this.options.isCart === '1'
    },
    isMeal(): boolean {
      return isPackageOrder(this.options)
    },
    isBookingKind(): boolean {
      return isBooking(this.options)
    },
    /** Booked by the night. */
    isStay(): boolean {
      return toNumber(this.preview.is_reservation_many) > 0
    },
    /** The nights that are asked the price of, and ordered. */
    bookedStay(): Stay | null {
      return this.isStay || toNumber(this.options.is_reservation_many) > 0 ? this.calendarData : null
    },
    shops(): ShopOrder[] {
      return this.isCart ? ((this.preview.goods_list ?? []) as ShopOrder[]) : []
    },
    goodsData(): OrderGoods {
      const [first] = (this.preview.goods_list ?? []) as OrderGoods[]
      return !this.isCart && first ? first : { goods_id: this.options.goods_id ?? '', goods_name: '' }
    },
    /** Of a community order; the back end writes none as {} or []. */
    leader(): Leader | null {
      const leader = this.preview.bind_reg
      return leader && !Array.isArray(leader) && Object.keys(leader).length ? leader : null
    },
    /** Some goods can't be given back, and the person has to say so. */
    cNeedNoRefund(): boolean {
      const rows = this.isCart ? this.shops.flatMap(({ goods_list: goods }) => goods) : [this.goodsData]
      const isFinal = rows.some(({ after_sales: refunds }) => isSame(refunds, 10))
      return isFinal && isSame(this.preview.display_protocol, 1)
    },
    cExtraFormItemList(): RechargeField[] {
      return this.options.transport_type === '70' ? readFields(this.goodsData.yqd_template) : []
    },
    limits(): Purchase {
      return {
        count: this.order_total_num,
        orderType: this.options.order_type ?? '',
        skuId: this.options.goods_sku_id ?? '',
        goods: this.goodsData,
        isTiered: toNumber(this.options.isTieredPriceGoods) > 0,
        dailyLimit: this.verification?.daily_limit,
        maxBuy: this.preview.max_buy_num,
      }
    },
    isMaxBuyLimit(): boolean {
      return isAtLimit(this.limits)
    },
  },
})
