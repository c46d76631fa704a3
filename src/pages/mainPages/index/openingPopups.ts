import { defineComponent } from 'vue'
import { isSame } from '@/common/values'
import { isAdvertDue, markAdvertShown } from '@/components/page/adverts'
import type { Advert, LayoutItem } from '@/components/page/layout'
import { fetchVouchers } from './api'
import type AddsamllFunction from './components/AddsamllFunction.vue'
import type { VoucherCoupon } from './components/Voucher.vue'

interface VoucherPopup {
  showVoucher: boolean
  couponList: VoucherCoupon[]
  couponMoreList: VoucherCoupon[]
}

const hasTerm =
  (...terms: number[]) =>
  (coupon: VoucherCoupon) =>
    terms.some((term) => isSame(coupon.voucher_coupon_term, term))

/** What opens over the home page, one after another: the agreement first, then the gift pack, then an advert. */
export const openingPopups = defineComponent({
  data: () => ({
    diyItems: [] as LayoutItem[],
    isFollowWechat: false,
    /** The person has closed the gift pack since the page was last shown or pulled down. */
    hasClosedVoucher: false,
  }),
  methods: {
    /** The agreements have been accepted, or nobody has to. */
    isConsentSettled() {
      const user = this.$store.state.userInfo
      // Exactly as the agreement itself opens: held back by one that never shows, nothing would ever open.
      return this.settingData.helpbtn !== '1' || !user?.user_id || isSame(user.is_read, 1)
    },
    async checkVoucher() {
      const isSettled = this.isConsentSettled()
      const coupons = await fetchVouchers(this.isFollowWechat).catch(() => undefined)
      if (coupons === undefined || !isSettled || this.$page.closed) return
      if (!Array.isArray(coupons)) return this.checkAdvert()
      if (!this.hasClosedVoucher) this.openVoucher(coupons)
    },
    openVoucher(coupons: VoucherCoupon[]) {
      const couponList = coupons.filter(hasTerm(1, 3, 4))
      const couponMoreList = coupons.filter(hasTerm(2))
      const voucher = this.$refs.voucher as VoucherPopup
      voucher.showVoucher = true
      voucher.couponList = couponList
      voucher.couponMoreList = couponMoreList
      const term = couponList[0]?.voucher_coupon_term
      if (term !== 3 && term !== 4) return
      const guide = this.$refs.followGuide as InstanceType<typeof AddsamllFunction>
      guide.collectGuide = false
    },
    onVoucherClosed() {
      this.hasClosedVoucher = true
      this.checkAdvert()
    },
    async checkAdvert() {
      const adverts = this.diyItems.at(-1)?.manydata as Advert[] | undefined
      const advert = adverts?.[this.$store.state.openAdvertIndex]
      if (advert && (await isAdvertDue(advert.params)) && !this.$page.closed) {
        this.$store.commit('showAdvert', true)
        markAdvertShown()
      }
      const share = this.$store.state.shareSetting
      if (isSame(share?.is_follow, 2)) this.$store.commit('setShareSetting', { ...share, is_follow: 1 })
    },
  },
})
