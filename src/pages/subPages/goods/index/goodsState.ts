import type { BusinessStore } from '@/components/shop/stores'
import { defineComponent } from 'vue'
import type { GoodsDetail } from '@/components/goods/goods'
import type { Numeric, UserInfo } from '@/common/records'
import { activityId, isSame, toNumber } from '@/common/values'
import type { Business } from '@/components/merchant/api'
import type { LoadOptions } from '@/platform/routes'
import type { GoodsAnswer, ShopSetting } from '../api'
import type { OfferCard } from './goodsTexts'
import { isPackage, type Activities } from './purchaseRules'

/** What every part of the goods page reads: the goods, its activities and the question that the page was opened with. */
export const goodsState = defineComponent({
  data: () => ({
    options: {} as LoadOptions,
    goods_id: '' as Numeric,
    spike_id: '',
    group_id: '',
    bargain_id: '',
    free_id: '',
    bargain_group_id: '',
    again_bargain: '',
    roomid: '',
    referee_id: '' as Numeric,
    /** The stay that the page below chose; the checkout reads it from here. */
    calendarData: {} as Record<string, unknown>,
    goodsRes: null as GoodsAnswer | null,
    goods_sku_id: '',
    coupon_list: [] as OfferCard[],
    businessInfo: null as Business | null,
    businessList: [] as BusinessStore[],
    shopSetting: {} as ShopSetting,
    isMemberExclusiveGoods: false,
    /** Once seen sold out, for the life of the page. */
    has_stock: false,
    isHidden: false,
  }),
  computed: {
    detail(): GoodsDetail | null {
      return this.goodsRes?.detail ?? null
    },
    activities(): Activities {
      const { spike_id, group_id, bargain_id, free_id } = this
      return { spike_id, group_id, bargain_id, free_id }
    },
    isBargain(): boolean {
      return Boolean(activityId(this.detail?.bargain_id))
    },
    isMeal(): boolean {
      return Boolean(this.detail && isPackage(this.detail))
    },
    userInfo(): UserInfo {
      return this.mainMixin_userInfo
    },
    /** The cart takes neither community goods nor phone top-ups. */
    isOpenCard(): boolean {
      const isOpen = isSame(this.$util.deepGet(this.settingData, 'share.cart_open'), 1)
      return isOpen && ![40, 70].includes(toNumber(this.detail?.transport_type))
    },
    dealerBasic(): NonNullable<ShopSetting['dealer_basic']> {
      return this.shopSetting.dealer_basic ?? {}
    },
  },
})
