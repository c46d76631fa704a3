import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { reportPaid } from '@/common/paidOrders'
import { isSame } from '@/common/values'
import type DiyForm from '@/components/page/DiyForm.vue'
import type OrderPayPopups from '@/components/template/OrderPayPopups.vue'
import type { PaidOrder, PayEnd } from '@/components/template/OrderPayPopups.vue'
import { isRefused, wantsRecharge } from '@/components/payment/payments'
import { hideLoadingIndicator, showModal } from '@/platform/dialogs'
import { findRefusal, pickUpPhoneRefusal, type Refusal } from './checks'
import { orderRecord } from './order'
import { previews } from './previews'
import { paidRoute, rechargeRoute } from './routes'

const UNPAID = 'pages/mainPages/order/index?type=payment'
const ORDERS = 'pages/mainPages/order/index?type=all'

/** From the tap on "提交订单" to the page that follows the payment. */
export const submission = defineComponent({
  mixins: [previews],
  data: () => ({
    disabled: false,
    /** From the tap until the checks have run: a second tap must not save the form again. */
    isSubmitting: false,
    /** A payment was sent and nobody knows what became of it. */
    isOutcomeUnknown: false,
    /** By that payment the order was paid as soon as it stood: it waits among the paid ones, if anywhere. */
    isSettledAtOnce: false,
    payType: '',
  }),
  computed: {
    isShowBindBtn(): boolean {
      const mustBind = isSame(this.settingData.bindmobile, 1)
      return !this.isUserLogin || (mustBind && this.$util.isEmptyMobile(this.mainMixin_userInfo.mobile))
    },
  },
  methods: {
    async submitOrder() {
      if (this.isSubmitting || this.isPricing || this.isOrdering()) return
      // An address, a day or a variant was chosen since, and its price never came: nobody pays the old one for it.
      const isOutdated = this.pricedChoices !== this.choices()
      if (!this.hasPreview || isOutdated) return this.getOrderData(this.order_total_num)
      if (this.isOutcomeUnknown || this.isPaying) return this.askAboutPayment()
      this.isSubmitting = true
      try {
        // The merchant's questions may come after the price.
        await this.formAnswer
        await this.$nextTick()
        if (this.diyDatas.length && !(await this.saveForm())) return
        // Meanwhile the price may have been asked for again, or the person have gone to another page.
        if (!this.isPricing && this.$page.isTop()) this.submitOrderReal()
      } finally {
        this.isSubmitting = false
      }
    },
    async saveForm() {
      const answer = await (this.$refs.diyForm as InstanceType<typeof DiyForm>).saveFormInfo()
      if (!('code' in answer)) return false
      this.formId = answer.data?.form_submit_id ?? ''
      return true
    },
    async askAboutPayment() {
      const isSettled = this.isOutcomeUnknown && this.isSettledAtOnce
      const { confirm, cancel } = await showModal({
        title: '提示',
        content: isSettled
          ? '上一次支付的结果还没有返回，订单可能已经生成并付清。请先查看全部订单，以免重复付款。'
          : '上一次支付的结果还没有返回，订单可能已经生成。请先查看待付款订单，以免重复下单。',
        confirmText: '查看订单',
        cancelText: '重新下单',
        compulsory: true,
      })
      if (confirm) this.$page.replace(isSettled ? ORDERS : UNPAID)
      else if (cancel) Object.assign(this, { isOutcomeUnknown: false, isPaying: false })
    },
    submitOrderReal() {
      const order = this.checkedOrder()
      const refusal = findRefusal(order)
      if (refusal) return this.tellRefusal(refusal)
      if (this.disabled || this.isShowBindBtn) return
      const phoneRefusal = pickUpPhoneRefusal(order)
      if (phoneRefusal) return app.showError(phoneRefusal)
      if (this.options.transport_type === '40' && !this.leader) return this.askForLeader()
      this.disabled = true
      this.paySheet().pay(
        () => orderRecord(this.currentOrder()),
        () => (this.disabled = false),
      )
    },
    tellRefusal({ message, holder }: Refusal) {
      const openForm = () => {
        if (holder !== undefined) this.handleBtnEditTicketingUserClick(this.ticketingUserActiveItems[holder])
      }
      if (message) app.showError(message, openForm)
      else openForm()
    },
    async askForLeader() {
      const { confirm } = await showModal({
        title: '提示',
        content: '亲，您还没有绑定团长哦！',
        showCancel: false,
      })
      if (confirm) app.navigationTo({ url: 'pages/subPages/cgp/address/address' })
    },
    /** The order is on its way to the back end. */
    isOrdering() {
      return Boolean((this.$refs.orderPay as InstanceType<typeof OrderPayPopups> | undefined)?.disabled)
    },
    paySheet() {
      return this.$refs.orderPay as InstanceType<typeof OrderPayPopups>
    },
    onToggleList(afterOpening?: () => void) {
      this.paySheet().onToggleList(afterOpening)
    },

    // --- What the payment sheet tells -------------------------------------------------------------------
    async payTypeChange({ value }: { value: string }, balance: string) {
      this.payType = value
      if (!(await wantsRecharge(value, balance, this.settingData.balance?.balance_open))) return
      const url = rechargeRoute(this.options)
      // A purchase that the link can't carry waits here.
      if (!url.includes('?')) this.onToggleList()
      app.navigationTo({ url })
    },
    payOrderReady() {
      this.isPaying = true
      hideLoadingIndicator()
    },
    /** A refusal frees the button; without an answer the order may stand all the same. */
    onApiError(end: PayEnd) {
      this.disabled = false
      this.isOutcomeUnknown = !this.isPaying && !isRefused(end)
      this.isSettledAtOnce = this.is_zero_price || this.paySheet().currentChecked === 'balance'
      if (!isRefused(end)) return
      // Its price may have been the reason: sent again, the old one would be refused again.
      this.pricedChoices = ''
      if (this.$page.isTop()) this.getOrderData(this.order_total_num)
    },
    paySuccess({ order }: { order: PaidOrder }) {
      this.isPaying = false
      reportPaid(this.options)
      this.$page.replace(paidRoute(this.options, order.order_id ?? '', this.actual_pay_price))
    },
    payFail() {
      this.isPaying = false
      // The order stands: whoever stayed here would order it again.
      app.showError('支付失败', () => this.$page.replace(UNPAID))
      if (!this.cardPopupList.length) return
      this.activeCardList = []
      this.cardPicker()?.wipeData()
      this.cardPicker()?.getMyCardList()
    },
    bindMobile({ mobile }: { mobile: string }) {
      this.phone = mobile
      this.submitOrder()
    },
    bindRemark(text: string) {
      this.remark = text
    },
  },
})
