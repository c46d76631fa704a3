import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { dateFormat, toMilliseconds } from '@/common/dates'
import { tellIfLost } from '@/common/lostConnection'
import { Arrivals } from '@/common/newest'
import { isSame, toNumber } from '@/common/values'
import type { DayCell, DayRecord } from '@/components/page/calendar'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import {
  deleteHolder,
  fetchHolders,
  fetchPricedDays,
  saveHolder,
  type ActivityCard,
  type Holder,
  type PricedDay,
} from '../api'
import { fillSlots, holderRefusal, isDefault, isPerson, putIntoSlot } from './holders'
import { purchase } from './purchase'

const emptyHolder = (): Holder => ({ info_id: '', name: '', phone: '', credit_no: '', default: 0 })

/** The day, the package and the people of tickets, hotels, scenic spots and routes. */
export const bookings = defineComponent({
  mixins: [purchase],
  data: () => ({
    ticketingSpecSkuActiveId: '',
    is_calendar_price: false,
    calendarPriceDataRes: {} as Record<string, PricedDay[]>,
    calendarsAsked: {} as Record<string, Promise<void> | undefined>,
    calendarPriceActiveItems: [] as DayRecord[],
    hasClearedDay: false,
    activeCardList: [] as ActivityCard[],
    cardPopupList: [] as ActivityCard[],
    ticketingUserDataRes: [] as Holder[],
    ticketingUserDataResHasFetched: false,
    ticketingUserActiveItems: [] as Holder[],
    ticketingUserActiveItem: null as Holder | null,
    ticketingUserPopupVisible: false,
    opUserPopupVisible: false,
    opUserPopupType: '' as '' | 'add' | 'edit',
    opUserForm: emptyHolder(),
    isSavingHolder: false,
    holderLists: new Arrivals(),
  }),
  computed: {
    cNeedIdCard(): boolean {
      return isSame(this.goodsData.id_card, 1)
    },
    pricedDays(): PricedDay[] {
      return this.calendarPriceDataRes[this.ticketingSpecSkuActiveId] ?? []
    },
    cCalendarPriceData(): DayRecord[] {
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
    },
    /** Where no day has a price, none can be asked for. */
    hasDayPrices(): boolean {
      return this.cCalendarPriceData.some(({ price }) => toNumber(price) > 0)
    },
    missingDay(): string {
      if (!this.is_calendar_price || !this.hasDayPrices) return ''
      if (this.isStay) return this.calendarData.endDate ? '' : '请选择入住时间'
      return this.calendarPriceActiveItems.length ? '' : '请先选择使用日期'
    },
    /** First and last day of a stay; a day after a free one can end it. */
    stayBounds(): { minDate: Date; maxDate: Date } {
      const stamps = this.pricedDays
        .filter(
          ({ calendar_id: id }, index, days) => id || (index > 0 && toNumber(days[index - 1].remainNum) > 0),
        )
        .map(({ time_stamp: stamp }) => toMilliseconds(stamp))
      const today = Date.now()
      const [from, to] = stamps.length
        ? [Math.min(...stamps), Math.max(...stamps)]
        : [today, new Date(today).setDate(new Date(today).getDate() + 365)]
      return { minDate: new Date(from), maxDate: new Date(to) }
    },
    cCalendarPriceTime(): { timeStamp: number | ''; timeStr: string } {
      const stamp = this.calendarPriceActiveItems[0]?.timeStamp ?? ''
      return { timeStamp: stamp, timeStr: stamp ? dateFormat(stamp, { format: 'YYYY-MM-DD' }) : '' }
    },
    cIsTicketingMaxBuyLimit(): boolean {
      if (this.cardPopupList.length) return false
      return this.order_total_num >= toNumber(this.calendarPriceActiveItems[0]?.kucun)
    },
    slotRule(): { count: number; needsIdCard: boolean } {
      return { count: this.order_total_num, needsIdCard: this.cNeedIdCard }
    },
  },
  watch: {
    ticketingSpecSkuActiveId(id: string) {
      if (this.isBookingKind && toNumber(id)) this.fetchCalendarPriceDataRes(id)
    },
    slotRule: 'fillHolderSlots',
  },
  methods: {
    /** Once for each package; after a failure the next one who asks tries again. */
    fetchCalendarPriceDataRes(id?: string) {
      const skuId = id ?? this.options.goods_sku_id ?? ''
      return (this.calendarsAsked[skuId] ??= this.askForCalendar(skuId))
    },
    async askForCalendar(skuId: string) {
      const days = await fetchPricedDays(this.options.goods_id, skuId).catch(() => null)
      if (days) this.calendarPriceDataRes = { ...this.calendarPriceDataRes, [skuId]: days }
      else delete this.calendarsAsked[skuId]
    },
    handleCalendarPriceItemClick(day: DayCell) {
      if (!day.disabled) this.calendarPriceActiveItems = [day]
    },

    // --- The people -------------------------------------------------------------------------------------
    async fetchTicketingUserDataRes() {
      const counts = this.holderLists.next()
      const holders = await fetchHolders().catch(() => null)
      if (!holders || !counts()) return
      this.ticketingUserDataRes = holders
      this.ticketingUserDataResHasFetched = true
      this.fillHolderSlots()
    },
    fillHolderSlots() {
      if (!this.isBookingKind) return
      const slots = fillSlots(this.ticketingUserActiveItems, this.ticketingUserDataRes, this.slotRule)
      this.ticketingUserActiveItems = slots
    },
    handleBtnSelectTicketingUserClick(slot: Holder) {
      this.ticketingUserActiveItem = slot
      this.ticketingUserPopupVisible = true
    },
    handleTicketingUserItemClick(holder: Holder) {
      const slot = this.ticketingUserActiveItem
      if (!slot) return
      const isTaken = this.ticketingUserActiveItems.some(({ info_id: id }) => isSame(id, holder.info_id))
      if (isTaken && !isSame(slot.info_id, holder.info_id))
        return showToast('当前用户已经被选择，请选择其他用户')
      this.ticketingUserActiveItems = putIntoSlot(this.ticketingUserActiveItems, slot, holder)
      this.ticketingUserActiveItem = null
      this.ticketingUserPopupVisible = false
    },
    handleBtnAddTicketingUserClick() {
      this.openHolderForm('add', emptyHolder())
    },
    handleBtnEditTicketingUserClick(given?: Holder) {
      const holder = given ?? this.ticketingUserActiveItems[0]
      if (isPerson(holder)) {
        const { info_id, name = '', phone = '', credit_no = '' } = holder
        this.openHolderForm('edit', { info_id, name, phone, credit_no, default: isDefault(holder) ? 1 : 0 })
        return
      }
      // Whoever is added now takes the empty place.
      this.ticketingUserActiveItem = holder
      this.handleBtnAddTicketingUserClick()
    },
    openHolderForm(type: 'add' | 'edit', holder: Holder) {
      this.opUserForm = holder
      this.opUserPopupType = type
      this.opUserPopupVisible = true
      this.ticketingUserPopupVisible = false
    },
    async doOpTicketingUser() {
      const refusal = holderRefusal(this.opUserForm, this.cNeedIdCard)
      if (refusal) return app.showError(refusal)
      if (this.isSavingHolder) return
      this.isSavingHolder = true
      showLoadingIndicator('请稍候', { mask: true })
      const isNew = this.opUserPopupType === 'add'
      const known = this.ticketingUserDataRes.map(({ info_id: id }) => String(id))
      try {
        await saveHolder(this.opUserForm)
        await this.fetchTicketingUserDataRes()
        this.opUserPopupVisible = false
        if (isNew) this.seatNewHolder(known)
        showToast(isNew ? '添加成功' : '修改成功')
      } catch (failure) {
        tellIfLost(failure)
      } finally {
        this.isSavingHolder = false
        hideLoadingIndicator()
      }
    },
    seatNewHolder(known: string[]) {
      const slot = this.ticketingUserActiveItem
      const added = this.ticketingUserDataRes.find(({ info_id: id }) => !known.includes(String(id)))
      const isSeated = this.ticketingUserActiveItems.some(({ info_id: id }) => isSame(id, added?.info_id))
      if (!slot || isPerson(slot) || !added || isSeated) return
      this.ticketingUserActiveItems = putIntoSlot(this.ticketingUserActiveItems, slot, added)
      this.ticketingUserActiveItem = null
    },
    async handleBtnDelTicketingUserClick({ info_id: id }: Holder) {
      if (!id) return showToast('未指定要删除的对象')
      if (this.ticketingUserActiveItems.some((slot) => isSame(slot.info_id, id)))
        return showToast('当前用户已经被选中不可删除')
      if (this.isSavingHolder) return
      this.isSavingHolder = true
      showLoadingIndicator('请稍候...', { mask: true })
      try {
        await deleteHolder(id)
        this.fetchTicketingUserDataRes()
        this.opUserPopupVisible = false
        showToast('删除成功')
      } catch (failure) {
        tellIfLost(failure)
      } finally {
        this.isSavingHolder = false
        hideLoadingIndicator()
      }
    },
  },
})
