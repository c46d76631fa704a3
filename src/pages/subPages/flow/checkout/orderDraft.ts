import { reactive } from 'vue'
import { app } from '@/common/app'
import type { Basis } from '@/common/basis'
import { fromCents, type Cents } from '@/common/money'
import { Readings } from '@/common/newest'
import type { Numeric } from '@/common/records'
import type { Answer } from '@/common/requests'
import { tellOfPast } from '@/common/stay'
import { isSame, toNumber } from '@/common/values'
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
import { isBooking, isSent, receiptOf, type DeliveryKind } from './delivery'
import type { DeliveryChoice } from './deliveryChoice'
import { highestCount, isAtLimit, type Purchase } from './limits'
import { hasAppointment, isPackageOrder, orderRecord, previewRecord } from './order'
import type { OrderedGoods } from './orderedGoods'
import type { PackageChange } from './packages'
import type { Preview } from './preview'
import type { BillRowKind, OrderPrice } from './price'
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
    for (const part of [preview, delivery, goods, days, bill]) part.open(query)
    if (query.isCart !== '1') details.openForm(query.goods_id)
  }

  close() {
    this.parts.preview.close()
    this.parts.delivery.close()
  }

  // --- Its price ----------------------------------------------------------------------------------------

  /** What activity cards make of it. */
  private get cardsPrice(): Cents | undefined {
    const { cards, goods, days } = this.parts
    return cards.price(goods.order_total_num, days.booked.dayLength)
  }

  get paysByCards() {
    return this.cardsPrice !== undefined
  }

  /** Why the fee for sending it can't be told. */
  get feeHint() {
    const { delivery, preview } = this.parts
    if (!delivery.address) return '请先选择配送地址'
    const isOutside = delivery.expressType === 'express' && !isSame(preview.answer.intra_region, 1)
    return isOutside ? '不在配送范围' : ''
  }

  get price(): OrderPrice {
    const { bill, goods, delivery, preview } = this.parts
    const [kind, hasFee] = [delivery.expressType, !this.feeHint]
    return bill.price({ kind, hasFee, goods, preview, cardsPrice: this.cardsPrice })
  }

  /** Only what has its row in the bill is ordered, too. */
  private bills(kind: BillRowKind) {
    return this.price.rows.some((row) => row.kind === kind)
  }

  /** Sent as it is shown: text, a number where activity cards pay. */
  get actual_pay_price(): Numeric {
    const text = fromCents(this.price.payable)
    return this.cardsPrice === undefined ? text : Number(text)
  }

  get isFree() {
    return this.price.payable === 0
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
    const order = {
      query: this.query,
      count: goods.order_total_num,
      skuId: goods.skuId,
      days: days.booked,
    }
    return previewRecord(order, delivery.chosenAddress?.address_id ?? '')
  }

  get askedAt() {
    return this.parts.preview.askedAt
  }

  get refusal() {
    return this.parts.preview.refusal
  }

  async refresh() {
    const { fees, discounts } = this.parts.bill
    await Promise.all([this.getOrderData(), discounts.cardId && discounts.getOrderCard()])
    await fees.reading
  }

  /** What people see of it and the order doesn't say: where it goes, the points it takes, what comes with it. */
  get basis(): Basis {
    const facts = () => {
      const { preview, bill, delivery } = this.parts
      const { answer, gifts, leader } = preview
      const order = this.asItStands()
      const { name, phone, region, detail } = receiptOf(this.query, delivery.expressType, order).address ?? {}
      const { card_type, card_time_date, coupon, coupon_number } = bill.discounts.chosenCard ?? {}
      return [
        this.query.transport_type === '40' && [leader?.name, leader?.community],
        order.usesPoints && toNumber(answer.max_integral),
        gifts,
        [name, phone, region, detail],
        order.memberCardId && [card_type, card_time_date, coupon?.name, coupon_number],
        preview.cNeedNoRefund,
        preview.error,
      ]
    }
    return { record: this, facts }
  }

  getOrderData() {
    return this.readings.end(this.readOrder())
  }

  private async readOrder(isRepeated = false): Promise<void> {
    const { preview, goods } = this.parts
    const [count, choices] = [goods.order_total_num, this.choices]
    const ask = () => fetchOrderPreview(this.query.isCart === '1', this.previewParams)
    const answer = await preview.ask(ask, (data) => this.fetchBookingData(data))
    if (answer === undefined) return
    if (answer) {
      this.pricedNum = count
      this.pricedChoices = choices
      this.orderGetCallBack(answer)
    } else goods.order_total_num = this.pricedNum
    if (preview.isLoading) return
    // It was asked for nights, and the answer says that there are none.
    if (answer && preview.hasAnswer && this.isOutdated && !isRepeated) return this.readOrder(true)
    hideLoadingIndicator()
    app.hideLoading()
  }

  private async fetchBookingData(data: OrderPreview) {
    const { holders, days, delivery } = this.parts
    const takesDays = days.take(data, isSent(delivery.expressType))
    await Promise.all([takesDays, isBooking(this.query) && holders.refresh()])
  }

  private orderGetCallBack({ data, msg }: Answer<OrderPreview>) {
    if (msg === 'member') return this.onMembersOnly()
    const { preview, delivery, goods, bill, details } = this.parts
    const chosen = goods.mealData
    preview.take(delivery.take(this.query, data))
    if (preview.error) app.showError(preview.error)
    goods.take(data, preview)
    bill.fees.take(data)
    details.take(data, preview.cExtraFormItemList)
    if (!isBooking(this.query) && chosen.length && goods.keepPackages(chosen))
      this.fetchExpressPriceFinallyIfNeeded()
    const wanted = toNumber(this.query.order_total_num)
    if (wanted <= 0) return
    this.query = { ...this.query, order_total_num: '0' }
    this.totalNumChange({ to: wanted })
  }

  /** What was chosen before midnight may have ended: true when people have to look at the order again. */
  dropPast() {
    const { days, goods } = this.parts
    const hasEnded = [days, goods].map((part) => part.dropPast()).includes(true)
    if (hasEnded) tellOfPast()
    return hasEnded
  }

  /** The back end has refused the order, maybe for its price or its day. */
  doubtPrice() {
    this.pricedChoices = ''
    this.parts.days.doubtCalendar()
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
    const { preview, goods, bill, details } = this.parts
    const isForced = typeof change === 'object'
    if (preview.isLoading && !isForced) return
    bill.coupons.doNotCouponTap(false)
    const step = change === 'down' ? -1 : isAtLimit(this.limits) ? 0 : 1
    const count = isForced ? change.to : Math.max(1, goods.order_total_num + step)
    if (count === goods.order_total_num && !isForced) return
    showLoadingIndicator('加载中...')
    details.extraForm = { yqd_template: [] }
    goods.order_total_num = count
    this.getOrderData()
  }

  get limits(): Purchase {
    const { preview, goods, cards, days } = this.parts
    const leftOfDay = days.day?.kucun
    return { ...goods.limits(preview), leftOfDay, hasCards: cards.cardPopupList.length > 0 }
  }

  /** Of a booking: the count stays as far as there is enough of it. The day of a ticket may be another one now. */
  async choosePackage(id: string) {
    const { goods, days } = this.parts
    goods.skuId = id
    await (days.is_calendar_price && days.fetchCalendarPriceDataRes())
    if (!isSame(goods.skuId, id)) return
    if (days.is_calendar_price && !days.isStay) days.openCalendar()
    this.totalNumChange({ to: Math.max(1, Math.min(goods.order_total_num, highestCount(this.limits))) })
  }

  totalMealNumChange(change: PackageChange, place: number) {
    this.parts.goods.totalMealNumChange(change, place)
    this.fetchExpressPriceFinallyIfNeeded(true)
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
    const { discounts } = bill
    const isTimed = hasAppointment(this.query) || days.isStay
    return {
      query: this.query,
      kind: delivery.expressType,
      address: delivery.address,
      store: delivery.store,
      shops: preview.shops,
      goods: preview.goodsData,
      count: goods.order_total_num,
      skuId: goods.skuId,
      packages: goods.packages,
      coupon: this.price.coupon,
      remark: details.remark,
      appointment: {
        time: isTimed ? days.time : '',
        storeId: appointment.storeId,
        note: appointment.remarkSub,
      },
      contact: { name: details.name, phone: details.phone },
      userId: app.getUserId(),
      inviterId: this.inviterId,
      bankContent: preview.answer.bank?.content,
      payable: this.actual_pay_price,
      usesPoints: this.bills('points'),
      formId: details.form_submit_id,
      rechargeValues: details.extraForm.yqd_template,
      hasAgreed: preview.cNeedNoRefund && details.noRefundchecked,
      isMember: discounts.isMember,
      memberCardId: this.bills('membership') ? discounts.cardId : null,
      holders: holders.ticketingUserActiveItems,
      cards: cards.activeCardList,
      days: days.booked,
      preview: preview.answer,
      error: preview.error,
      needsAgreement: preview.cNeedNoRefund,
      rechargeFields: preview.cExtraFormItemList,
      appointedStore: appointment.storeBus,
      missingDay: days.missing,
    }
  }
}

export const orderDraft = (parts: Parts) => reactive(new OrderDraft(parts)) as OrderDraft
