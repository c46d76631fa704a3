import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { couponItemConverter, withNumbers, type CouponCard } from '@/common/dataConverter'
import { createShareData, shareWithFriend } from '@/common/sharing'
import { activityId, isSame } from '@/common/values'
import { takeCoupon } from '@/components/coupon/api'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'
import type { ShareCard } from '@/platform/pages'
import type { OfferCard } from './goodsTexts'
import { goodsState } from './goodsState'

/** Coupons that can be taken here, and sharing the goods. */
export const offers = defineComponent({
  mixins: [goodsState],
  data: () => ({
    couponReceivedObj: {} as Partial<CouponCard>,
    couponReceivedPopupVisible: false,
    openMemberPopupVisible: false,
    isTakingCoupon: false,
    /** Taken since the goods was asked for last: its answer may still list them. */
    takenOffers: [] as OfferCard[],
  }),
  computed: {
    shareData(): ShareCard {
      const goods = this.detail
      const ids = ['goods_id', 'spike_id', 'group_id', 'bargain_id', 'free_id'] as const
      const query = Object.fromEntries(ids.map((id) => [id, activityId(goods?.[id])]))
      const route = `/${this.$page.route}`
      return createShareData({ url: route, query, title: goods?.share_title, imgUrl: goods?.sapp_img ?? '' })
    },
  },
  page: {
    share() {
      return this.shareData
    },
  },
  methods: {
    /** Red envelopes have ids of their own. */
    isOffered(offer: OfferCard) {
      const { coupon_id: id, coupon_type: type } = offer
      return !this.takenOffers.some((one) => isSame(one.coupon_id, id) && isSame(one.coupon_type, type))
    },
    async receiveCoupon(offer: OfferCard) {
      if (isSame(offer.where, 1)) {
        this.openMemberPopupVisible = true
        return
      }
      if (isSame(offer.coupon_type, 50)) {
        app.navigationTo({ url: `pages/subPages/bonus/index?active_id=${offer.coupon_id}` })
        return
      }
      if (this.isTakingCoupon) return
      this.isTakingCoupon = true
      showLoadingIndicator()
      try {
        const { data: taken } = await takeCoupon(offer.coupon_id)
        this.takenOffers.push(offer)
        this.coupon_list = this.coupon_list.filter(this.isOffered)
        const card = couponItemConverter(withNumbers(offer))
        if (card.couponType === 40) card.couponPrice = taken?.coupon_price || '0'
        this.couponReceivedObj = card
        this.couponReceivedPopupVisible = true
      } catch {
        // The request layer has said why; the coupon stays in the list.
      } finally {
        this.isTakingCoupon = false
        hideLoadingIndicator()
      }
    },
    isShare(kind: 'share' | 'dealer') {
      if (!app.validateUserInfo()) return app.doLogin()
      if (kind === 'dealer' && !this.goodsRes?.user_is_dealer) {
        return app.navigationTo({ url: 'pages/subPages/dealer/apply/apply' })
      }
      ;(this.$refs.shareView as { shareswich(): void }).shareswich()
    },
    async shareApp(query: string) {
      await shareWithFriend(
        this.shareData.path ? this.shareData : { path: `pages/mainPages/change/index?${query}` },
      )
    },
  },
})
