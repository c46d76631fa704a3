import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { now } from '@/common/dates'
import type { GroupActivity } from '@/components/goods/goods'
import { Arrivals, Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { splitSeconds, twoDigits } from '@/common/countdown'
import {
  bookReminder,
  cancelOrder,
  fetchOpenGroups,
  fetchUnpaidOrder,
  type BargainActivity,
  type OpenGroup,
  type UnpaidOrder,
} from '../api'
import { hoursLeft } from './goodsTexts'
import { goodsState } from './goodsState'

export interface ActivityState {
  status: number
  leftTime: number
  /** Seconds to the start, while the sale asks for attention. */
  etLeftTime?: number
  type: '' | 'spike' | 'group' | 'bargain'
}

export interface GroupRow extends OpenGroup {
  isSelf: boolean
  overFormat: string
}

interface Times {
  start_time?: Numeric
  end_time?: Numeric
  et_time?: Numeric
}

const SECOND = 1000
/** Rounded to seconds, a countdown ends up to this much early: asked then, the back end still has the old price. */
const ROUNDING = 500

/** Flash sale, group and bargain with their clocks; the reminder, the unpaid order and the open groups. */
export const activities = defineComponent({
  mixins: [goodsState],
  data: () => ({
    activityStatus: { status: 0, leftTime: 0, type: '' } as ActivityState,
    /** "1" alone, "2" as a group. */
    group_buy_type: null as string | null,
    openGroups: [] as OpenGroup[],
    groupLists: new Arrivals(),
    showGoGroup: false,
    showBargainnfo: false,
    /** Milliseconds; moves once a second while the page is there. */
    moment: Date.now(),
    clock: 0,
    saleTimer: 0,
    isReloading: false,
    /** The goods asked for last: whoever has read why is not told every second. */
    isRefused: false,
    appointmentSuccessPopupVisible: false,
    appointmentTimer: 0,
    orderNotPaidRes: {} as UnpaidOrder,
    unpaidOrders: new Newest(),
    orderToBePaidPopupVisible: false,
    isBooking: false,
    isCancelling: false,
  }),
  computed: {
    groupData(): GroupActivity | null {
      return this.goodsRes?.groupData ?? null
    },
    bargainData(): BargainActivity | null {
      return this.goodsRes?.bargain_data ?? null
    },
    groupsListInfo(): GroupRow[] {
      return this.openGroups.map((group) => ({
        ...group,
        isSelf: isSame(group.createrid, app.getUserId()),
        overFormat: hoursLeft(toNumber(group.overtime) - this.moment / SECOND),
      }))
    },
    showsOpenGroups(): boolean {
      const { is_show_groups: shows, groupsNumber: count } = this.groupData ?? {}
      return Boolean(this.group_id) && isSame(shows, 1) && toNumber(count) > 0 && this.openGroups.length > 0
    },
    /** Milliseconds at which the goods goes off the shelf; 0 for never. */
    cOffTimeStamp(): number {
      const goods = this.detail
      const isHidden = goods?.hide_info?.includes('downTime')
      const isDue = isSame(goods?.is_under, 20) && isSame(goods?.goods_status, 10) && !isHidden
      return isDue ? toNumber(goods?.under_time) : 0
    },
    cOffTimeData(): { visible: boolean; days: number; hours: string; minutes: string; seconds: string } {
      const left = (this.cOffTimeStamp - this.moment) / SECOND
      const { days, hours, minutes, seconds } = splitSeconds(left)
      const [h, m, s] = [hours, minutes, seconds].map(twoDigits)
      const visible = this.cOffTimeStamp > 0 && left >= 0 && isSame(this.detail?.sale_type, 0)
      return { visible, days, hours: h, minutes: m, seconds: s }
    },
    /** 1 a reminder can be booked, 2 it is. */
    openSale(): number {
      const state = toNumber(this.detail?.is_open_sale)
      return state === 1 || state === 2 ? state : 0
    },
    appointmentCountDownStr(): string {
      return this.openSale ? hoursLeft((toNumber(this.detail?.open_sale_time) - this.moment) / SECOND) : ''
    },
  },
  page: {
    show() {
      this.startClock()
    },
    unload() {
      clearInterval(this.clock)
      clearTimeout(this.saleTimer)
      clearTimeout(this.appointmentTimer)
    },
  },
  methods: {
    /** One clock for every countdown of the page that is no component of its own. */
    startClock() {
      clearInterval(this.clock)
      this.clock = window.setInterval(this.tick, SECOND)
      this.moment = Date.now()
    },
    tick() {
      if (!this.isHidden || this.openSale) this.moment = Date.now()
      const isDue = this.openSale && this.moment > toNumber(this.detail?.open_sale_time)
      if (isDue && !this.isReloading && !this.isRefused) this.reload()
    },
    /** Replaced by the page; the clocks only say when. */
    reload(_kind?: 'spike' | 'notice') {},
    setActivityCutTime(
      type: ActivityState['type'],
      { start_time: start, end_time: end, et_time: notice }: Times,
    ) {
      const { status, leftTime } = app.getActivityStatus(start, end)
      const isNotice = status === 0 && Boolean(toNumber(notice)) && now() >= toNumber(notice)
      this.activityStatus = { status, leftTime, type, ...(isNotice && { etLeftTime: leftTime }) }
    },
    judgeActivities() {
      const { detail, groupData: group, bargainData: bargain } = this
      // Goods without an activity, or with none any more, are sold as ever.
      this.activityStatus = { status: 0, leftTime: 0, type: '' }
      if (this.group_id && group)
        this.setActivityCutTime('group', { start_time: group.stime, end_time: group.etime })
      if (this.spike_id && detail) this.setActivityCutTime('spike', detail)
      if (this.isBargain && bargain) this.setActivityCutTime('bargain', bargain)
    },
    onActivityEnd() {
      const { type, status, etLeftTime } = this.activityStatus
      if (type !== 'spike') return this.judgeActivities()
      const kind = status === 0 && etLeftTime ? 'notice' : 'spike'
      clearTimeout(this.saleTimer)
      this.saleTimer = window.setTimeout(() => this.reload(kind), ROUNDING)
    },
    async getGroupList() {
      const isNewest = this.groupLists.next()
      const groups = await fetchOpenGroups(this.group_id, this.goods_id).catch(() => null)
      if (Array.isArray(groups) && isNewest() && !this.$page.closed) this.openGroups = groups
    },
    goGroupsJoin({ isSelf, id, order_id: order }: GroupRow) {
      const query = isSelf ? `order_id=${order}` : `groups_group_id=${id}`
      app.navigationTo({ url: `pages/subPages/groups/index/index?${query}` })
    },
    async bookAppointment() {
      if (this.isBooking) return
      this.isBooking = true
      showLoadingIndicator('', { mask: true })
      try {
        await bookReminder(this.goods_id)
        // Until the goods has come again, another tap would book once more.
        if (this.detail) this.detail.is_open_sale = 2
        this.reload()
        this.appointmentSuccessPopupVisible = true
        this.appointmentTimer = window.setTimeout(() => (this.appointmentSuccessPopupVisible = false), 5000)
      } catch {
        // The request layer has said why.
      } finally {
        this.isBooking = false
        hideLoadingIndicator()
      }
    },
    async fetchFestivalRes() {
      const isNewest = this.unpaidOrders.next()
      const order = await fetchUnpaidOrder(this.goods_id).catch(() => null)
      if (!order || !isNewest() || this.$page.closed) return
      this.orderNotPaidRes = order
      this.orderToBePaidPopupVisible = toNumber(order.tip?.tip) > 0
    },
    async handleBtnOrderToBePaidCancelClick() {
      if (this.isCancelling) return
      this.isCancelling = true
      showLoadingIndicator('正在取消', { mask: true })
      try {
        await cancelOrder(this.orderNotPaidRes.tip?.order_id ?? '')
        // An answer from before the cancelling would bring the order back.
        this.unpaidOrders.drop()
        this.orderToBePaidPopupVisible = false
        showToast('取消成功')
      } catch {
        // The pop-up stays, so that the person can try again.
      } finally {
        this.isCancelling = false
        hideLoadingIndicator()
      }
    },
  },
})
