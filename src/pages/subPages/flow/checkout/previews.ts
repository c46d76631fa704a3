/*
 * Asks the back end what an order costs and turns the answer into the state that a checkout page
 * shows. Opening the page copies the route's query into options, and each change of count, day,
 * stay or package then leads through getOrderData, which fetches booking data before
 * orderGetCallBack takes the answer over. Packages are the exception: their amounts are worked out
 * on the page, and only the fee for sending them is fetched. Prices and fees each have their own
 * Newest, so a late answer to an older question is ignored. Addresses and stores chosen on other
 * pages arrive through the shared $store.
 */
import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { nightsBetween } from '@/common/dates'
import { tellIfLost } from '@/common/lostConnection'
import { fromCents } from '@/common/money'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import type { Answer } from '@/common/requests'
import type { Stay } from '@/common/stay'
import { isMissing, isOn, isSame, toNumber } from '@/common/values'
import type { FormField } from '@/components/page/form/fields'
import type { NavItem } from '@/components/template/PageNavBar2.vue'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { relaunchPage } from '@/platform/pages'
import type { LoadOptions } from '@/platform/routes'
import {
  fetchGoodsForm,
  fetchOrderPreview,
  fetchPackageFees,
  fetchVerificationRange,
  type Address,
  type OrderPreview,
  type PickUpStore,
  type ShopOrder,
} from '../api'
import { findRefusal, type CheckedOrder } from './checks'
import type CardPopup from './components/CardPopup.vue'
import { deliveryAtStart, offeredDeliveries, type DeliveryKind } from './delivery'
import { countRefusal, skusOf } from './limits'
import { hasAppointment, orderRecord, stayDates, type Order } from './order'
import {
  areAsOpened,
  changePackage,
  createPackages,
  keepChoices,
  memberSaving,
  typedCountRefusal,
  type PackageChange,
  type PackageItem,
  type PackagePrice,
} from './packages'
import { pricing } from './pricing'

const MEMBERSHIP = 'pages/subPages/member/active/vip_detail'

/**
 * Keyed by the business or shop id as text; null stands for a shop whose store is still to be
 * chosen.
 */
type Stores = Record<string, PickUpStore | null | undefined>

/**
 * Turns a JSON list into comma-separated text: "[3,5]" becomes "3,5". Text that isn't JSON, or is
 * JSON but no list, goes through as it is, so "3,5" stays "3,5" and nothing is thrown.
 */
const parseList = (text: string) => {
  try {
    const list: unknown = JSON.parse(text)
    return Array.isArray(list) ? list.join(',') : text
  } catch {
    return text
  }
}

// The back end writes none as [] too.
const givenAddress = ({ address }: OrderPreview) => (address?.address_id ? address : null)
/**
 * Serves a whole preview as well as one shop of a cart, since both carry their store in the same
 * field.
 */
const givenStore = ({ store }: OrderPreview | ShopOrder) => (store?.id ? store : null)

/** The price comes from the back end: every change of what is bought asks for it again. */
export const previews = defineComponent({
  mixins: [pricing],
  // previews and fees are separate so that asking for a fee doesn't outdate a price on its way. A
  // new price does outdate a fee, which orderGetCallBack sees to by dropping it.
  data: () => ({
    isLoading: false,
    /** The fee for sending the packages is on its way. */
    isFeeLoading: false,
    hasFailed: false,
    /** The count of the price that shows. */
    pricedNum: 1,
    /** What was chosen for that price. */
    pricedChoices: '',
    previews: new Newest(),
    fees: new Newest(),
    /** From the order's answer to the provider's: coming back to the page then asks for nothing. */
    isPaying: false,
    formAnswer: Promise.resolve(),
    formId: '' as Numeric,
    editNumPopupVisible: false,
    editNumForm: { type: 'normal' as 'normal' | 'meal', mealIndex: 0, num: 1 as Numeric },
    calendarPricePopupVisible: false,
    timeShow: false,
  }),
  computed: {
    /** What shows may not be what it costs. */
    isPricing(): boolean {
      // Either request alone is enough, because each can change the total.
      return this.isLoading || this.isFeeLoading
    },
    combinesPackages(): boolean {
      return this.options.meal_together_buy === '1'
    },
  },
  watch: {
    /** The offer that tells it may come after the first packages were chosen. */
    isMember() {
      // Packages that are still as they were opened keep the saving they have, as in keepPackages;
      // only a changed choice has it worked out from mealData.
      if (!areAsOpened(this.mealData, this.options.goods_sku_id)) this.takePackageSaving()
    },
  },
  methods: {
    // options has to be set first: takeStayBelow ends in takeStay, which reads it. The form is not
    // waited for here; its promise stays in formAnswer for whoever needs the form, and a cart
    // keeps the one that is already resolved.
    pageLoad(query: LoadOptions) {
      this.options = { ...query }
      this.ticketingSpecSkuActiveId = query.goods_sku_id ?? ''
      this.expressType = deliveryAtStart(query)
      this.storeId = query.storeId ?? ''
      this.storeBus = this.$util.safeDecode(query.storeBus ?? '')
      if (!this.isCart) this.formAnswer = this.getFormInfo(query.goods_id)
      this.getOrderCard(query.goods_id, query.goods_sku_id, query.goods_num)
      if (query.is_reservation_many) this.takeStayBelow()
    },
    async getFormInfo(goodsId: string) {
      // A failure counts as goods without a form, so formAnswer still resolves and nobody who
      // waits for it has to catch anything.
      const form = await fetchGoodsForm(goodsId).catch(() => null)
      this.form_id = form?.form_id ?? ''
      this.diyDatas = (form?.value ?? []) as FormField[]
    },
    /** The stay was chosen on the page below; a checkout that was opened alone starts without one. */
    takeStayBelow() {
      // A stay that lacks either date is ignored, and the copy keeps the page below from sharing
      // its object.
      const stay: Stay = this.$util.deepGet(this.$page.below()?.instance, 'calendarData', {})
      if (stay.startDate && stay.endDate) this.takeStay({ ...stay })
    },
    takeStay(stay: Stay) {
      // Only a stay that was begun on the page below is an appointment too.
      if (this.options.is_reservation_many) {
        // The appointment uses slashes, so 2030-05-01 becomes 2030/05/01; a missing date becomes
        // empty text.
        this.time = (stay.startDate ?? '').replaceAll('-', '/')
        this.endTime = (stay.endDate ?? '').replaceAll('-', '/')
      }
      this.calendarData = { ...stay, dayLength: nightsBetween(stay.startDate, stay.endDate) }
    },
    // The new stay goes in before the price is asked for again, with the count left as it is.
    timeChange(stay: Stay) {
      this.timeShow = false
      this.takeStay(stay)
      this.getOrderData(this.order_total_num)
    },
    async getVerificationTimeRange() {
      if (hasAppointment(this.options)) {
        // When the request fails, the range that was there before stays.
        this.verification = await fetchVerificationRange(this.options.goods_id).catch(() => this.verification)
      }
    },

    // --- Asking and taking ------------------------------------------------------------------------------
    previewParams(count: number) {
      // What the back end needs to work out a price. A cart is described by its indexes alone, so
      // count only matters for single goods. The address comes from $store, not from this.address,
      // so one that merely came with an answer isn't sent back as a choice.
      const { options } = this
      const addressOrStore = (this.$store.state.addressData as Address | null)?.address_id ?? ''
      if (this.isCart) {
        const { cgp = '', matter_id = '', store_id, cart_type, cart_indexes = '' } = options
        return { addressOrStore, cart_indexes: parseList(cart_indexes), cgp, matter_id, store_id, cart_type }
      }
      // A package picked on this page goes before the one in the query. The stay's dates are added
      // only if there is a stay; spreading a falsy value adds nothing.
      return {
        goods_id: options.goods_id,
        group_id: options.group_id,
        order_type: options.order_type,
        goods_num: count,
        goods_sku_id: this.ticketingSpecSkuActiveId || options.goods_sku_id,
        groups_group_id: options.groups_group_id ?? '',
        activityId: options.activityId ?? '',
        free_id: options.free_id ?? '',
        addressOrStore,
        travel_date: this.cCalendarPriceTime.timeStamp,
        ...(this.bookedStay && stayDates(options, this.bookedStay)),
      }
    },
    // Asks for the price of count pieces and takes the answer only if nothing newer was asked and
    // the page is still open. A failure is reported under the same condition, and it ends as null
    // instead of throwing.
    async getOrderData(count = 1) {
      const isNewest = this.previews.next()
      const counts = () => isNewest() && !this.$page.closed
      this.isLoading = true
      this.hasFailed = false
      const answer = await fetchOrderPreview(this.isCart, this.previewParams(count)).catch((failure) => {
        if (counts()) tellIfLost(failure)
        return null
      })
      // Checked again after the booking data, because a newer question or a closed page can come
      // during either wait. Returning early leaves isLoading to the newer question.
      if (!counts()) return
      if (answer) await this.fetchBookingData(answer.data)
      if (!counts()) return
      this.isLoading = false
      if (answer) {
        this.pricedNum = count
        this.orderGetCallBack(answer)
        // Read after orderGetCallBack, which may itself commit stores to storeData; read earlier,
        // the text would not match the choices that now stand.
        this.pricedChoices = this.choices()
      } else {
        this.hasFailed = true
        // The count was raised before its price came, so it goes back: from 2 to 3 with a failed
        // request shows 2 again.
        this.order_total_num = this.pricedNum
        if (this.chosenCard) this.applyCard(this.chosenCard)
      }
      // orderGetCallBack may have asked for another count already, which sets isLoading again
      // before it returns. The indicator then stays until that second answer is in.
      if (this.isLoading) return
      hideLoadingIndicator()
      app.hideLoading()
    },
    // Works on the answer itself, since this.preview still holds the previous one at this point.
    async fetchBookingData({ goods_list: rows }: OrderPreview) {
      if (!this.isBookingKind) return
      const goods = rows?.[0]
      // The rows of a cart are shops and not goods, so they are never looked at for day prices.
      const hasDays = !this.isCart && 'is_calendar_price' in (goods ?? {})
      const isPriced = hasDays && isSame((goods as { is_calendar_price?: Numeric }).is_calendar_price, 1)
      this.is_calendar_price = this.expressType !== 'express' && isPriced
      // Chosen days are cleared only the first time day prices turn up. Each later preview passes
      // here too and would otherwise wipe the day the buyer has just picked.
      if (this.is_calendar_price && !this.hasClearedDay) {
        this.hasClearedDay = true
        this.calendarPriceActiveItems = []
      }
      // Without day prices the second entry is false, which Promise.all takes as already done.
      await Promise.all([
        this.fetchTicketingUserDataRes(),
        this.is_calendar_price && this.fetchCalendarPriceDataRes(),
      ])
    },
    // Takes an answer over into the page. The order of steps matters: the delivery type and stores
    // are settled before the amounts, and the packages are restored last, on top of those amounts.
    orderGetCallBack({ data, msg }: Answer<OrderPreview>) {
      if (this.activeCardList.length) this.cardPicker()?.confirm(true)
      // Nothing of this answer is taken, so whatever the page showed before stays.
      if (msg === 'member') return this.askForMembership()
      const query = this.options
      this.error = isOn(data.has_error) ? data.error_msg || '该订单暂时无法提交' : ''
      if (this.error) app.showError(this.error)
      this.navList = offeredDeliveries(query, data)
      const isOffered = this.navList.some(({ id }) => id === this.expressType)
      // A type that is no longer offered gives way to the first one that is. An empty list leaves
      // it alone.
      if (this.navList.length && !isOffered) this.expressType = this.navList[0].id
      const stores = (this.$store.state.storeData ?? {}) as Stores
      const shops = this.isCart ? this.withStores((data.goods_list ?? []) as ShopOrder[], stores) : undefined
      // Fields that the answer leaves out keep their older value, except max_buy_num: it is named
      // so that a limit that is gone is cleared too.
      this.preview = {
        ...this.preview,
        ...data,
        max_buy_num: data.max_buy_num,
        ...(shops && { goods_list: shops }),
      }
      // An address chosen by the buyer goes before the one the back end suggests.
      this.address = (this.$store.state.addressData as Address | null) ?? givenAddress(data)
      if (!this.isCart) this.takeStore(data, stores)
      // Only empty fields are filled, so a later preview doesn't overwrite what the buyer typed.
      this.name ||= data.user_info?.name ?? ''
      this.phone ||= data.user_info?.mobile ?? ''
      // Kept aside because createPackages replaces mealData with a fresh list; keepPackages puts
      // the choices back below.
      const chosen = this.mealData
      if (this.isMeal) {
        this.mealData = createPackages(skusOf(this.goodsData), query.goods_id, query.goods_sku_id)
        this.mealPirce = 0
      }
      // A fee asked for the previous state must not land on this one. Its request returns early
      // once dropped and never resets isFeeLoading, so that has to happen here.
      this.fees.drop()
      this.isFeeLoading = false
      this.takeAmounts(data)
      if (this.isMeal && !this.isBookingKind && chosen.length) this.keepPackages(chosen)
      const { yqd_template: typed } = this.extraForm
      // One entry for each field, matched by place: two fields and one typed value "a" give "a"
      // and empty text.
      this.extraForm = { yqd_template: this.cExtraFormItemList.map((_, place) => typed[place] ?? '') }
      this.hasPreview = true
      // The first question is asked without the count the page was opened with. If the query wants
      // 3, it is set to "0" here and 3 is asked for once; left in place, every answer would start
      // another request.
      const wanted = toNumber(query.order_total_num)
      if (wanted <= 0) return
      this.options = { ...query, order_total_num: '0' }
      this.totalNumChange('', { forceNum: wanted, forceFetch: true })
    },
    cardPicker() {
      return this.$refs.cardPopup as InstanceType<typeof CardPopup> | undefined
    },
    // The store in the answer goes before one chosen earlier, and a shop with neither gets null.
    // takeStore does it the other way round for single goods: there the chosen store goes first.
    withStores(shops: ShopOrder[], chosen: Stores) {
      const rows = shops.map((shop) => ({
        ...shop,
        store: givenStore(shop) ?? chosen[String(shop.id)] ?? null,
      }))
      const placed = Object.fromEntries(rows.map(({ id, store }) => [id, store]))
      this.$store.commit('storeData', { ...chosen, ...placed })
      return rows
    },
    takeStore(preview: OrderPreview, chosen: Stores) {
      const business = String(preview.bus_id)
      this.store = chosen[business] ?? givenStore(preview)
      if (this.store) this.$store.commit('storeData', { [business]: this.store })
    },
    askForMembership() {
      app.showError('该商品为会员专属商品，请先开通会员再购买~', () => {
        // Another page may be on top by the time this runs; then nothing is opened. A membership
        // page that is one of the tabs is relaunched, any other replaces the checkout.
        if (!this.$page.isTop()) return
        const isTab = this.$store.getters.getTabBar?.list.some((item) => item?.name === 'membercard')
        if (isTab) relaunchPage(MEMBERSHIP)
        else this.$page.replace(MEMBERSHIP)
      })
    },

    /** All that a price depends on but the count, which goes back when its price does not come. */
    choices() {
      // The fixed count of 1 keeps the text the same when only the count differs.
      return JSON.stringify([this.previewParams(1), this.$store.state.storeData])
    },

    // --- Delivery ---------------------------------------------------------------------------------------
    expressTypeChange({ id }: NavItem) {
      if (id === this.expressType) return
      // Read before the type changes, so it tells whether there were offers under the type being
      // left.
      const hadOffers = this.offers.coupons.length + this.offers.envelopes.length > 0
      this.expressType = id as DeliveryKind
      if (hadOffers) this.doNotCouponTap(false)
      // -1 means that no fee is known, so the fee of the former type doesn't show while the new
      // one is on its way.
      this.expressPriceFinally = -1
      this.fetchExpressPriceFinallyIfNeeded()
    },
    selectAddress() {
      const { address_id: id = 'false' } = this.address ?? {}
      const page = isOn(this.preview.exist_address) ? (`index?from=flow&choose_id=${id}` as const) : 'create'
      app.navigationTo({ url: `pages/subPages/address/${page}` })
    },
    storeSelect(storeId: Numeric | undefined, business: Numeric | undefined, goodsId: Numeric) {
      const query = `&bus_id=${business ?? ''}&goods_id=${goodsId}&bustypeid=1`
      app.navigationTo({ url: `pages/subPages/store/list?${query}${storeId ? `&store_id=${storeId}` : ''}` })
    },

    // --- Counts -----------------------------------------------------------------------------------------
    totalNumChange(
      direction: 'up' | 'down' | '',
      { forceNum, forceFetch = false }: { forceNum?: number; forceFetch?: boolean } = {},
    ) {
      // Taps are ignored while a price is on its way; forceFetch gets past this and past the check
      // for an unchanged count below.
      if (this.isLoading && !forceFetch) return
      this.doNotCouponTap(false)
      // The limit stops "up" only when there are no cards to choose from.
      const isFull = this.isMaxBuyLimit && !this.cardPopupList.length
      const step = direction === 'down' ? -1 : direction === 'up' && !isFull ? 1 : 0
      // A step never goes below 1: "down" at 1 gives 1 again, and nothing is asked. A forced count
      // is taken as it is, so callers check it first.
      const count = forceNum ?? Math.max(1, this.order_total_num + step)
      if (count === this.order_total_num && !forceFetch) return
      showLoadingIndicator('加载中...')
      this.extraForm = { yqd_template: [] }
      this.order_total_num = count
      this.getOrderData(count)
    },
    // Steps or sets the count of one package without asking for a new price. changePackage hands
    // back the same list when nothing changes, which is why the lists are compared by identity.
    // The fee is asked for either way.
    totalMealNumChange(change: PackageChange, place: number) {
      const refusal = typeof change === 'object' && typedCountRefusal(this.mealData[place], change.to)
      if (refusal) return showToast(refusal)
      const before = { items: this.mealData, goods: this.order_total_price, beyond: this.mealPirce }
      const after = changePackage(before, place, change, this.combinesPackages)
      if (after.items !== before.items) this.takePackages(after)
      this.fetchExpressPriceFinallyIfNeeded(true)
    },
    takePackages({ items, goods, beyond }: PackagePrice) {
      this.mealData = items
      this.order_total_price = goods
      this.mealPirce = beyond
      // Has to come after mealData is set, as the saving is summed from it.
      this.takePackageSaving()
    },
    takePackageSaving() {
      const isMemberBuying = this.isMember && this.options.goods_type === 'member_goods'
      // The saving counts with a chosen card, or for a member who buys member_goods; otherwise it
      // is 0. memberSaving is in cents, the field is not.
      const saves = Boolean(this.chosenCard) || isMemberBuying
      this.member_coupon_price = fromCents(saves ? memberSaving(this.mealData) : 0)
    },
    /** Coming back to the page asks for the price again, not for the packages. */
    keepPackages(chosen: PackageItem[]) {
      const opened = { items: this.mealData, goods: this.order_total_price, beyond: 0 }
      const kept = keepChoices(opened, chosen, this.combinesPackages)
      // If the choices come out as the page opened, the amounts of the answer already fit and no
      // fee is asked for.
      if (areAsOpened(kept.items, this.options.goods_sku_id)) {
        this.mealData = kept.items
        return
      }
      this.takePackages(kept)
      this.fetchExpressPriceFinallyIfNeeded()
    },
    openEditNumPopup(type: 'normal' | 'meal', num: number, mealIndex = 0) {
      if (type === 'meal' && !this.mealData[mealIndex]) return showToast('未找到指定套餐')
      const hasTickets = ['60', '80', '110'].includes(this.options.transport_type)
      const isFull = this.isMaxBuyLimit || (hasTickets && this.cIsTicketingMaxBuyLimit)
      // At 1 piece with the limit reached there is no other count to enter, so the popup stays
      // shut without a message.
      if (num === 1 && isFull) return
      this.editNumForm = { type, mealIndex, num }
      this.editNumPopupVisible = true
    },
    handleEditNumPopupBtnConfirmClick(count: number) {
      this.editNumPopupVisible = false
      const { type, mealIndex } = this.editNumForm
      if (type === 'meal') return this.totalMealNumChange({ to: count }, mealIndex)
      // Forced counts skip the limits in totalNumChange, so a typed one is checked here.
      const refusal = countRefusal(count, this.limits, this.cardPopupList.length > 0)
      if (refusal) return showToast(refusal)
      this.totalNumChange('', { forceNum: count, forceFetch: true })
    },

    // --- Day and package of a booking -------------------------------------------------------------------
    handleCalendarPriceConfirm() {
      // Confirming without a day is refused only where days have prices; elsewhere it just closes
      // the popup. A chosen day starts again from 1 piece.
      if (!this.calendarPriceActiveItems.length && this.hasDayPrices) return showToast('请先选择使用日期')
      this.calendarPricePopupVisible = false
      if (this.calendarPriceActiveItems.length) this.totalNumChange('', { forceNum: 1, forceFetch: true })
    },
    handleMealSelectorOptionClick(item: PackageItem) {
      this.ticketingSpecSkuActiveId = item.spec_sku_id
      // With day prices the request waits until a day is confirmed. Otherwise it goes out at once,
      // forced because the count is the same and would be taken for no change.
      if (this.is_calendar_price) this.calendarPricePopupVisible = true
      else this.totalNumChange('', { forceNum: this.order_total_num, forceFetch: true })
    },

    // --- The order as it stands -------------------------------------------------------------------------
    currentOrder(): Order {
      // Gathers the state for the fee request and the checks. Lists and records are handed over as
      // they are, not copied, so whoever receives them must not change them. hasAgreed holds only
      // while the goods ask for the agreement, even if the box was ticked before.
      return {
        query: this.options,
        kind: this.expressType,
        address: this.address,
        store: this.store,
        shops: this.shops,
        goods: this.goodsData,
        count: this.order_total_num,
        bookedSkuId: this.ticketingSpecSkuActiveId,
        packages: this.mealData,
        coupon: this.selectCoupon,
        remark: this.remark,
        appointment: { time: this.time, storeId: this.storeId, note: this.remarkSub },
        contact: { name: this.name, phone: this.phone },
        userId: app.getUserId(),
        inviterId: this.$store.state.refereeId,
        bankContent: this.preview.bank?.content,
        payable: this.actual_pay_price,
        usesPoints: this.is_integral_rebate,
        formId: this.formId,
        rechargeValues: this.extraForm.yqd_template,
        hasAgreed: this.cNeedNoRefund && this.noRefundchecked,
        isMember: this.isMember,
        memberCardId: this.chosenCard?.card_id ?? null,
        holders: this.ticketingUserActiveItems,
        cards: this.activeCardList,
        travelDay: this.cCalendarPriceTime.timeStamp,
        stay: this.bookedStay,
      }
    },
    checkedOrder(): CheckedOrder {
      return {
        ...this.currentOrder(),
        preview: this.preview,
        error: this.error,
        needsAgreement: this.cNeedNoRefund,
        rechargeFields: this.cExtraFormItemList,
        appointedStore: this.storeBus,
        missingDay: this.missingDay,
      }
    },
    /** Sending packages costs what the back end says of this very order, complete or not. */
    async fetchExpressPriceFinallyIfNeeded(tellsWhatIsMissing = false) {
      if (!this.isMeal || this.isCart || !this.hasPreview) return
      // What is missing is only shown; the fee is asked for all the same.
      const refusal = tellsWhatIsMissing && findRefusal(this.checkedOrder())
      if (refusal && refusal.message) app.showError(refusal.message)
      const isNewest = this.fees.next()
      this.isFeeLoading = true
      const fees = await fetchPackageFees(orderRecord(this.currentOrder())).catch(() => null)
      // An outdated request leaves isFeeLoading alone, since it now belongs to a newer one or was
      // reset by orderGetCallBack.
      if (!isNewest()) return
      this.isFeeLoading = false
      // After a failure the last known fee stays.
      if (!fees) return
      const { express_price: fee } = fees
      // A missing or negative fee becomes -1, none known, while 0 stays as a real fee of nothing.
      this.expressPriceFinally = isMissing(fee) || toNumber(fee) < 0 ? -1 : fee
      if (this.expressType !== 'city') return
      this.packing_fee = fees.packing_fee ?? 0
      this.express_city_price = fees.express_city_price ?? 0
    },
  },
})
