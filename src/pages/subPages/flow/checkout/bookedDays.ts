import { reactive } from 'vue'
import { shopTime } from '@/common/dates'
import { completeStay, isOver, notBefore, today, type Stay } from '@/common/stay'
import { isSame, toNumber } from '@/common/values'
import type { DayCell, DayRecord } from '@/components/page/calendar'
import { showToast } from '@/platform/dialogs'
import type { LoadOptions } from '@/platform/routes'
import { fetchPricedDays, type OrderGoods, type OrderPreview, type PricedDay } from '../api'
import { isBooking } from './delivery'
import { hasAppointment } from './order'
import type { OrderedGoods } from './orderedGoods'

/**
 * The nights of a stay, the day of a ticket, or that of an appointment: a page has one of them. Every package has days and
 * prices of its own.
 */
export class BookedDays {
  /** What was chosen, here or on another page. A ticket and an appointment have a first day only. */
  calendarData: Stay = {}
  /** Booked by the night. Until the back end has spoken, whoever opened the page says so. */
  isStay = false
  /** The price depends on the day. */
  is_calendar_price = false
  calendarPriceDataRes: Record<string, PricedDay[]> = {}
  calendarPricePopupVisible = false
  /** Of the open calendar. */
  firstDay = today().getTime()
  private query: LoadOptions = {}
  private calendarsAsked: Record<string, Promise<void> | undefined> = {}

  constructor(private goods: OrderedGoods) {}

  open(query: LoadOptions) {
    this.query = query
    this.isStay = toNumber(query.is_reservation_many) > 0
    if (isBooking(query) && toNumber(this.goods.skuId)) this.fetchCalendarPriceDataRes()
  }

  /** Then it stands on the page, and nothing is ordered without it. */
  get isAsked() {
    return this.isStay || this.is_calendar_price
  }

  /** What is priced and ordered; a ticket has no end. */
  get booked(): Stay {
    if (this.isStay) return this.calendarData.endDate ? this.calendarData : {}
    return this.day ? { startDate: this.calendarData.startDate } : {}
  }

  /** The chosen one, as long as the chosen package is sold on it. */
  get day(): DayRecord | undefined {
    const id = this.calendarData.startDate?.replaceAll('-', '')
    return this.is_calendar_price
      ? this.cCalendarPriceData.find((day) => day.id === id && toNumber(day.kucun) > 0)
      : undefined
  }

  /** Of an appointment: "2026/05/01". */
  get time() {
    const { startDate = '' } = this.isAsked ? this.booked : this.calendarData
    return startDate.replaceAll('-', '/')
  }

  set time(day: string) {
    this.calendarData = { startDate: day.replaceAll('/', '-') }
  }

  get endTime() {
    return this.booked.endDate?.replaceAll('-', '/') ?? ''
  }

  get pricedDays(): PricedDay[] {
    return this.calendarPriceDataRes[this.goods.skuId] ?? []
  }

  get cCalendarPriceData(): DayRecord[] {
    return this.pricedDays
      .filter(({ calendar_id: id }) => id)
      .map((day) => ({
        id: String(day.date),
        price: day.salePrice,
        priceStr: `￥${day.salePrice}起`,
        kucun: day.remainNum,
        numStr: toNumber(day.remainNum) > 0 ? `剩${day.remainNum}张` : '已售罄',
        _source: day,
      }))
  }

  private get isSoldOut() {
    return this.cCalendarPriceData.every(({ kucun }) => toNumber(kucun) <= 0)
  }

  /** What to ask for before the booking can be ordered. */
  get missing() {
    if (!this.isAsked || this.booked.startDate) return ''
    return this.isStay ? '请选择入住时间' : '请先选择使用日期'
  }

  takeStay(stay: Stay) {
    this.calendarData = completeStay(stay)
  }

  openCalendar() {
    this.firstDay = today().getTime()
    this.calendarPricePopupVisible = true
  }

  /** Of a stay the nights that are left remain. True when something has ended. */
  dropPast() {
    const isPast = (this.isAsked || hasAppointment(this.query)) && isOver(this.calendarData.startDate)
    if (isPast) this.calendarData = this.isStay ? notBefore(shopTime(), this.calendarData) : {}
    return isPast
  }

  closeCalendar() {
    this.calendarPricePopupVisible = false
  }

  handleCalendarPriceItemClick({ id, disabled }: Pick<DayCell, 'id' | 'disabled'>) {
    if (!disabled) this.calendarData = { startDate: id.replace(/(....)(..)(..)/, '$1-$2-$3') }
  }

  /** Tells whether a day has been chosen. */
  handleCalendarPriceConfirm() {
    if (!this.day && !this.isSoldOut) showToast('请先选择使用日期')
    else this.closeCalendar()
    return Boolean(this.day)
  }

  /** What is sent to its buyer has no day. */
  async take({ goods_list: [goods] = [], is_reservation_many: isStay }: OrderPreview, isSent: boolean) {
    this.isStay = toNumber(isStay) > 0
    const hasDays = isBooking(this.query) && !isSent
    this.is_calendar_price = hasDays && isSame((goods as OrderGoods | undefined)?.is_calendar_price, 1)
    if (this.is_calendar_price) await this.fetchCalendarPriceDataRes()
  }

  /** Once for each package; after a failure the next one who asks tries again. */
  fetchCalendarPriceDataRes() {
    const id = this.goods.skuId
    return (this.calendarsAsked[id] ??= this.askForCalendar(id))
  }

  /** The calendar is asked for again, and shows until then. */
  doubtCalendar() {
    delete this.calendarsAsked[this.goods.skuId]
  }

  private async askForCalendar(id: string) {
    const days = await fetchPricedDays(this.query.goods_id, id).catch(() => null)
    if (days) this.calendarPriceDataRes = { ...this.calendarPriceDataRes, [id]: days }
    else delete this.calendarsAsked[id]
  }
}

export const bookedDays = (goods: OrderedGoods) => reactive(new BookedDays(goods)) as BookedDays
