import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { loadedRecord } from '@/common/loadedRecord'
import { isOn } from '@/common/values'
import type PurchasePayment from '@/components/payment/PurchasePayment.vue'
import { fetchTiers, type Tier } from '../api'
import { hasPhone } from '../membership'

const CARD = 'pages/subPages/member/active/vip_info'

/** Pages that sell the travel card. */
export const tiers = defineComponent({
  data: () => ({
    /** Place of the chosen tier. */
    type: 0,
    tiers: loadedRecord<Tier[]>(),
    card: CARD as typeof CARD,
  }),
  computed: {
    list(): Tier[] {
      return this.tiers.value ?? []
    },
    showDeatil(): Tier {
      return this.list[this.type] ?? {}
    },
    isOwned(): boolean {
      return isOn(this.showDeatil.status)
    },
    hasMobile(): boolean {
      const { user_id: id, mobile } = this.mainMixin_userInfo
      return Boolean(id) && hasPhone(mobile)
    },
  },
  page: {
    load({ referee_id: inviter }) {
      app.saveRefereeIdX(inviter)
      this.tiers.use(fetchTiers)
    },
    login() {
      this.tiers.open(fetchTiers)
    },
  },
  methods: {
    submitCard() {
      if (this.isOwned) return this.navigationTo(CARD)
      if (!this.showDeatil.card_id) return
      ;(this.$refs.orderPay as InstanceType<typeof PurchasePayment>).pay(() => ({
        pay_from: 'checkout',
        memberType: 1,
        memberCard: this.showDeatil.card_id,
        actual_pay_price: this.showDeatil.card_price,
      }))
    },
    paySuccess() {
      if (this.$page.isTop()) this.navigationTo(CARD)
      this.tiers.refresh()
    },
    payFail: () => app.showError('支付失败'),
  },
})
