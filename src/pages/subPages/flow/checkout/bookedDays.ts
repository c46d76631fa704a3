import { reactive } from 'vue'
import { dateFormat, shopMidnight } from '@/common/dates'
import { isOver, today, type Stay } from '@/common/stay'
import { isSame, toNumber } from '@/common/values'
import type { DayCell, DayRecord } from '@/components/page/calendar'
import { showToast } from '@/platform/dialogs'
import type { LoadOptions } from '@/platform/routes'
import { fetchPricedDays, type OrderGoods, type OrderPreview, type PricedDay } from '../api'
import { isBooking } from './delivery'

/** Which package is booked, and for which day: every package has days and prices of its own. */
export class BookedDays {
  ticketingSpecSkuActiveId = ''
  /** The price depends on the day. */
  is_calendar_price = false
  calendarPriceDataRes: Record<string, PricedDay[]> = {}
  calendarPriceActiveItems: DayRecord[] = []
  calendarPricePopupVisible = false
  /** Of the open calendar. */
  firstDay = today().getTime()
  private query: LoadOptions = {}
  private calendarsAsked: Record<string, Promise<void> | undefined> = {}
  private hasClearedDay = false

  open(query: LoadOptions) {
    this.query = query
    this.choosePackage(query.goods_sku_id ?? '')
  }

  choosePackage(id: string) {
    this.ticketingSpecSkuActiveId = id
    if (isBooking(this.query) && toNumber(id)) this.fetchCalendarPriceDataRes(id)
  }

  get pricedDays(): PricedDay[] {
    return this.calendarPriceDataRes[this.ticketingSpecSkuActiveId] ?? []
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

  /** Where no day has a price, none can be asked for. */
  get hasDayPrices() {
    return this.cCalendarPriceData.some(({ price }) => toNumber(price) > 0)
  }

  private get isSoldOut() {
    return this.cCalendarPriceData.every(({ kucun }) => toNumber(kucun) <= 0)
  }

  get cCalendarPriceTime(): { timeStamp: number | ''; timeStr: string } {
    const stamp = this.calendarPriceActiveItems[0]?.timeStamp ?? ''
    return { timeStamp: stamp, timeStr: stamp ? dateFormat(stamp, { format: 'YYYY-MM-DD' }) : '' }
  }

  /** When it begins, as orders say it. */
  get travelDay() {
    const { timeStamp } = this.cCalendarPriceTime
    return timeStamp && shopMidnight(timeStamp)
  }

  /** What to ask for before the booking can be ordered. */
  missingDay(isStay: boolean, stay: Stay) {
    if (!this.is_calendar_price || !this.hasDayPrices) return ''
    if (isStay) return stay.endDate ? '' : '请选择入住时间'
    return this.calendarPriceActiveItems.length ? '' : '请先选择使用日期'
  }

  openCalendar() {
    this.firstDay = today().getTime()
    this.calendarPricePopupVisible = true
  }

  /** True when the chosen day has ended. */
  dropPast() {
    const isPast = this.calendarPriceActiveItems.some(({ timeStamp }) => isOver(timeStamp))
    if (isPast) this.calendarPriceActiveItems = []
    return isPast
  }

  closeCalendar() {
    this.calendarPricePopupVisible = false
  }

  handleCalendarPriceItemClick(day: DayCell) {
    if (!day.disabled) this.calendarPriceActiveItems = [day]
  }

  /** Tells whether a day has been chosen. */
  handleCalendarPriceConfirm() {
    const isChosen = this.calendarPriceActiveItems.length > 0
    if (!isChosen && this.hasDayPrices && !this.isSoldOut) showToast('请先选择使用日期')
    else this.closeCalendar()
    return isChosen
  }

  /** What is sent to its buyer has no day. */
  async take({ goods_list: [goods] = [] }: OrderPreview, isSent: boolean) {
    this.is_calendar_price = !isSent && isSame((goods as OrderGoods | undefined)?.is_calendar_price, 1)
    if (!this.is_calendar_price) return
    if (!this.hasClearedDay) this.calendarPriceActiveItems = []
    this.hasClearedDay = true
    await this.fetchCalendarPriceDataRes()
  }

  /** Once for each package; after a failure the next one who asks tries again. */
  fetchCalendarPriceDataRes(id = this.query.goods_sku_id ?? '') {
    return (this.calendarsAsked[id] ??= this.askForCalendar(id))
  }

  private async askForCalendar(id: string) {
    const days = await fetchPricedDays(this.query.goods_id, id).catch(() => null)
    if (days) this.calendarPriceDataRes = { ...this.calendarPriceDataRes, [id]: days }
    else delete this.calendarsAsked[id]
  }
}

export const bookedDays = () => reactive(new BookedDays()) as BookedDays
