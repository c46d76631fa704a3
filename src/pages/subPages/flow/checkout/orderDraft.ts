import { reactive } from 'vue'
import { app } from '@/common/app'
import type { Basis } from '@/common/basis'
import { fromCents, type Cents } from '@/common/money'
import { Readings } from '@/common/newest'
import type { Numeric } from '@/common/records'
import type { Answer } from '@/common/requests'
import { tellOfPast } from '@/common/stay'
import { toNumber } from '@/common/values'
import type { NavItem } from '@/components/template/PageNavBar2.vue'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'
import type { LoadOptions } from '@/platform/routes'
import { store } from '@/store'
import { fetchOrderPreview, type OrderPreview } from '../api'
import type { ActivityCards } from './activityCards'
import type { Appointment } from './appointment'
import type { Bill } from './bill'
import type { BookedDays } from './bookedDays'
import type { BuyerDetails } from './buyerDetails'
import { generalRefusal, type CheckedOrder } from './checks'
import { isBooking, type DeliveryKind } from './delivery'
import type { DeliveryChoice } from './deliveryChoice'
import { isAtLimit } from './limits'
import { isPackageOrder, orderRecord, previewRecord } from './order'
import type { OrderedGoods } from './orderedGoods'
import type { PackageChange } from './packages'
import type { Preview } from './preview'
import type { Offers, OrderPrice } from './price'
import type { TicketHolders } from './ticketHolders'

/** One step, or a count of its own: its price is asked for in any case. */
export type CountChange = 'up' | 'down' | { to: number }

interface Parts {
  preview: Preview
  delivery: DeliveryChoice
  goods: OrderedGoods
  bill: Bill
  appointment: Appointment
  days: BookedDays
  holders: TicketHolders
  cards: ActivityCards
  details: BuyerDetails
}

/**
 * The order as it stands. Its price comes from the back end: every change of what is bought asks for it again, and
 * each part takes of the answer what it is about.
 */
export class OrderDraft {
  query: LoadOptions = {}
  /** Whoever has led here; another purchase may end, or another link be followed, before this one is paid. */
  private inviterId: Numeric = ''
  /** The count of the price that shows, and what else was chosen for it. */
  private pricedNum = 1
  private pricedChoices = ''
  private onMembersOnly = () => {}
  private readings = new Readings()

  constructor(private parts: Parts) {}

  /** `onMembersOnly` hears that nobody else can buy this. */
  open(query: LoadOptions, onMembersOnly: () => void) {
    const { preview, delivery, goods, bill, days, details } = this.parts
    this.query = { ...query }
    this.inviterId = store.state.refereeId
    this.onMembersOnly = onMembersOnly
    for (const part of [preview, delivery, goods, days]) part.open(query)
    if (query.isCart !== '1') details.openForm(query.goods_id)
    bill.discounts.open(query)
  }

  close() {
    this.parts.preview.close()
    this.parts.delivery.close()
  }

  get isStay() {
    return this.parts.preview.isStay
  }

  get is_reservation_many() {
    return this.isStay || toNumber(this.query.is_reservation_many) > 0
  }

  /** The nights that are asked the price of, and ordered. */
  private get stay() {
    return this.is_reservation_many ? this.parts.appointment.calendarData : null
  }

  // --- Its price ----------------------------------------------------------------------------------------

  /** What activity cards make of it. */
  get cardsPrice(): Cents | undefined {
    const { cards, goods, appointment } = this.parts
    return cards.price(goods.order_total_num, appointment.calendarData.dayLength)
  }

  get price(): OrderPrice {
    const { bill, goods, delivery, preview } = this.parts
    const { leaderDiscount } = preview
    const kind = delivery.expressType
    return bill.price({ query: this.query, kind, goods, leaderDiscount, cardsPrice: this.cardsPrice })
  }

  /** Sent as it is shown: text, a number where activity cards pay. */
  get actual_pay_price(): Numeric {
    const text = fromCents(this.price.payable)
    return this.cardsPrice === undefined ? text : Number(text)
  }

  get isFree() {
    return this.price.payable === 0
  }

  /** Coupons that can be used on it. */
  get offered(): Offers {
    const kind = this.parts.delivery.expressType
    return this.parts.bill.coupons.offered({ kind, amount: this.price.couponAmount })
  }

  /** What shows may not be what it costs. */
  get isPricing() {
    return this.parts.preview.isLoading || this.parts.bill.fees.isLoading
  }

  /** An address, a day or a variant was chosen since, and its price never came. */
  get isOutdated() {
    return !this.parts.preview.hasAnswer || this.pricedChoices !== this.choices
  }

  /** All that a price depends on but the count, which goes back when its price does not come. */
  private get choices() {
    return JSON.stringify([{ ...this.previewParams, goods_num: 1 }, store.state.storeData])
  }

  private get previewParams(): Record<string, unknown> {
    const { goods, days, delivery } = this.parts
    const [count, bookedSkuId] = [goods.order_total_num, days.ticketingSpecSkuActiveId]
    const { travelDay } = days
    const order = { query: this.query, count, bookedSkuId, travelDay, stay: this.stay }
    return previewRecord(order, delivery.chosenAddress?.address_id ?? '')
  }

  get askedAt() {
    return this.parts.preview.askedAt
  }

  get refusal() {
    return this.parts.preview.refusal
  }

  async refresh() {
    await this.getOrderData()
    await this.parts.bill.fees.reading
  }

  /** What people see of it and the order doesn't say: where it is fetched, the points it takes, what comes free. */
  get basis(): Basis | undefined {
    const facts = () => {
      const { preview, bill } = this.parts
      const { answer, gifts } = preview
      const leader = this.query.transport_type === '40' ? preview.leader : null
      const spendsPoints = bill.discounts.is_integral_rebate && bill.discounts.hasPoints(answer)
      const points = spendsPoints ? toNumber(answer.max_integral) : 0
      if (!leader && !points && !gifts.length) return null
      return [leader?.name, leader?.community, points, gifts, preview.error]
    }
    return facts() ? { record: this, facts } : undefined
  }

  getOrderData() {
    return this.readings.end(this.readOrder())
  }

  private async readOrder() {
    const { preview, goods, bill } = this.parts
    const count = goods.order_total_num
    const ask = () => fetchOrderPreview(this.query.isCart === '1', this.previewParams)
    const answer = await preview.ask(ask, (data) => this.fetchBookingData(data))
    if (answer === undefined) return
    if (answer) {
      this.pricedNum = count
      this.orderGetCallBack(answer)
      this.pricedChoices = this.choices
    } else {
      goods.order_total_num = this.pricedNum
      bill.discounts.recount(goods, preview.answer)
    }
    if (preview.isLoading) return
    hideLoadingIndicator()
    app.hideLoading()
  }

  private async fetchBookingData(data: OrderPreview) {
    if (!isBooking(this.query)) return
    const { holders, days, delivery } = this.parts
    const isSent = delivery.expressType === 'express'
    await Promise.all([holders.refresh(), days.take(data, isSent)])
  }

  private orderGetCallBack({ data, msg }: Answer<OrderPreview>) {
    if (msg === 'member') return this.onMembersOnly()
    const { preview, delivery, goods, bill, details } = this.parts
    const chosen = goods.mealData
    preview.take(delivery.take(this.query, data))
    if (preview.error) app.showError(preview.error)
    goods.take(data, preview)
    bill.take(data, goods, preview)
    details.take(data, preview.cExtraFormItemList)
    if (!isBooking(this.query) && chosen.length && goods.keepPackages(chosen)) this.takePackages()
    const wanted = toNumber(this.query.order_total_num)
    if (wanted <= 0) return
    this.query = { ...this.query, order_total_num: '0' }
    this.totalNumChange({ to: wanted })
  }

  /** What was chosen before midnight may have ended: true when people have to look at the order again. */
  dropPast() {
    const { appointment, days, goods } = this.parts
    const hasEnded = [appointment, days, goods].map((part) => part.dropPast()).includes(true)
    if (hasEnded) tellOfPast()
    return hasEnded
  }

  /** The back end has refused the order, maybe for its price. */
  doubtPrice() {
    this.pricedChoices = ''
  }

  // --- Its changes --------------------------------------------------------------------------------------

  expressTypeChange({ id }: NavItem) {
    const { delivery, bill } = this.parts
    const kind = id as DeliveryKind
    if (kind === delivery.expressType) return
    delivery.expressType = kind
    bill.coupons.doNotCouponTap(false)
    bill.fees.expressPriceFinally = -1
    this.fetchExpressPriceFinallyIfNeeded()
  }

  totalNumChange(change: CountChange) {
    const { preview, goods, cards, bill, details } = this.parts
    const isForced = typeof change === 'object'
    if (preview.isLoading && !isForced) return
    bill.coupons.doNotCouponTap(false)
    const isFull = isAtLimit(goods.limits(preview)) && !cards.cardPopupList.length
    const step = change === 'down' ? -1 : isFull ? 0 : 1
    const count = isForced ? change.to : Math.max(1, goods.order_total_num + step)
    if (count === goods.order_total_num && !isForced) return
    showLoadingIndicator('加载中...')
    details.extraForm = { yqd_template: [] }
    goods.order_total_num = count
    this.getOrderData()
  }

  totalMealNumChange(change: PackageChange, place: number) {
    const { goods, bill } = this.parts
    if (goods.totalMealNumChange(change, place)) bill.discounts.countPackages(goods)
    this.fetchExpressPriceFinallyIfNeeded(true)
  }

  private takePackages() {
    this.parts.bill.discounts.countPackages(this.parts.goods)
    this.fetchExpressPriceFinallyIfNeeded()
  }

  /** Sending packages costs what the back end says of this very order, complete or not. */
  private fetchExpressPriceFinallyIfNeeded(tellsWhatIsMissing = false) {
    if (!isPackageOrder(this.query) || this.query.isCart === '1' || !this.parts.preview.hasAnswer) return
    const order = this.asItStands()
    // Agreement and appointments are asked for with the order: a package has none before it is added.
    const refusal = tellsWhatIsMissing && generalRefusal(order)
    if (refusal) app.showError(refusal)
    this.parts.bill.fees.askForPackages(orderRecord(order), order.kind)
  }

  /** With all that the checks look at. */
  asItStands(): CheckedOrder {
    const { preview, delivery, goods, bill, appointment, days, holders, cards, details } = this.parts
    const { coupons, discounts } = bill
    return {
      query: this.query,
      kind: delivery.expressType,
      address: delivery.address,
      store: delivery.store,
      shops: preview.shops,
      goods: preview.goodsData,
      count: goods.order_total_num,
      bookedSkuId: days.ticketingSpecSkuActiveId,
      packages: goods.mealData,
      coupon: coupons.selectCoupon,
      remark: details.remark,
      appointment: { time: appointment.time, storeId: appointment.storeId, note: appointment.remarkSub },
      contact: { name: details.name, phone: details.phone },
      userId: app.getUserId(),
      inviterId: this.inviterId,
      bankContent: preview.answer.bank?.content,
      payable: this.actual_pay_price,
      usesPoints: discounts.is_integral_rebate,
      formId: details.form_submit_id,
      rechargeValues: details.extraForm.yqd_template,
      hasAgreed: preview.cNeedNoRefund && details.noRefundchecked,
      isMember: discounts.isMember,
      memberCardId: discounts.chosenCard?.card_id ?? null,
      holders: holders.ticketingUserActiveItems,
      cards: cards.activeCardList,
      travelDay: days.travelDay,
      stay: this.stay,
      preview: preview.answer,
      error: preview.error,
      needsAgreement: preview.cNeedNoRefund,
      rechargeFields: preview.cExtraFormItemList,
      appointedStore: appointment.storeBus,
      missingDay: days.missingDay(this.isStay, appointment.calendarData),
    }
  }
}

export const orderDraft = (parts: Parts) => reactive(new OrderDraft(parts)) as OrderDraft
