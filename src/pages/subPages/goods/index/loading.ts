/*
 * Turns the page's opening parameters into activity ids, requests the goods with them and spreads
 * the answer over the page state. pageLoad has to fill the ids before reload runs, since reload
 * reads them from the instance and doesn't take them as arguments. An accepted answer goes through
 * applyGoods, which replaces those ids, so a later reload asks with what the last answer carried.
 * The loading cover is lifted by onEnd when no goods came, and otherwise once the business request
 * has settled.
 */
import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { Newest } from '@/common/newest'
import { withOpeningHours } from '@/components/shop/stores'
import { activityId, isSame, toNumber } from '@/common/values'
import { fetchBusiness } from '@/components/merchant/api'
import { HOME } from '@/config/pageTable'
import { showLoadingIndicator } from '@/platform/dialogs'
import type { LoadOptions } from '@/platform/routes'
import { storage } from '@/platform/storage'
import { fetchBusinessStores, fetchShopSetting, loadGoods, type GoodsAnswer } from '../api'
import { barrage } from './barrage'
import { offerCards } from './goodsTexts'
import { purchase } from './purchase'
import { findSku } from './purchaseRules'

const SOLD_OUT_PANEL = 1500

/** From the question that the page was opened with to everything that it shows. */
export const goodsLoading = defineComponent({
  mixins: [purchase, barrage],
  data: () => ({
    newest: new Newest(),
    /** What the page was opened for, as its posters carry it on. */
    activityData: {} as Record<string, unknown>,
    hasFailed: false,
    showTopPopup: false,
    memberCardPopupVisible: false,
  }),
  methods: {
    pageLoad(options: LoadOptions) {
      const scene = app.getSceneData(options)
      // An empty scene value falls through to the query option, and the scene wins when both are
      // set.
      const referee = scene.b || options.referee_id || ''
      Object.assign(this, {
        goods_id: scene.a || options.goods_id || '',
        spike_id: activityId(scene.c || options.spike_id),
        group_id: activityId(scene.d || options.group_id),
        bargain_id: activityId(scene.g || options.bargain_id),
        again_bargain: options.again_bargain ?? '',
        roomid: options.room_id ?? '',
        bargain_group_id: options.bargain_group_id ?? '',
        referee_id: referee,
      })
      const { goods_id, spike_id, group_id, bargain_id, referee_id } = this
      this.activityData = { spike_id, group_id, goods_id, referee_id, bargain_id }
      // The spread comes first so that the resolved ids override the raw ones, for instance when
      // the goods id came from the scene.
      this.options = {
        ...options,
        goods_id: String(this.goods_id),
        referee_id: String(referee),
        roomid: this.roomid,
      }
      if (referee) {
        app.saveRefereeId(referee)
        app.saveRefereeQuest()
        return
      }
      // Without a referee in the parameters, the one already known is saved again, but
      // this.referee_id stays empty.
      const known = app.getRefereId()
      if (known) app.saveRefereeId(known)
    },
    /** A flash sale keeps its id, unless its clock has run out outside the notice. */
    reload(kind?: 'spike' | 'notice') {
      this.isReloading = true
      this.takenOffers = []
      // Each call makes earlier requests stale, so a slow old answer can't overwrite a newer one
      // or end its loading state.
      const isNewest = this.newest.next()
      const { goods_id, group_id, bargain_id, bargain_group_id, referee_id } = this
      // Only the request drops the id; this.spike_id keeps its value until applyGoods takes over
      // the one in the answer.
      const spike_id = kind === 'spike' ? '' : this.spike_id
      loadGoods(
        { goods_id, spike_id, group_id, bargain_id, referee_id, bargain_group_id },
        {
          onGoods: (answer) => {
            if (isNewest() && !this.$page.closed) this.applyGoods(answer)
          },
          onRefused: this.leaveAfterRefusal,
          onEnd: (hasGoods, isLost) => {
            if (!isNewest()) return
            this.isReloading = false
            this.isRefused = !hasGoods && !isLost
            // Goods from an earlier answer still count, so a failed refresh doesn't replace a
            // filled page with the failure state.
            this.hasFailed = !this.detail
            if (!hasGoods) this.endLoading()
          },
        },
      )
    },
    /** The page's own cover has gone by now. */
    retry() {
      showLoadingIndicator()
      this.reload()
    },
    leaveAfterRefusal() {
      // With no page below and goods already loaded, neither branch applies and the page stays.
      if (this.$page.below()) this.$page.back()
      else if (!this.detail) this.$page.replace(HOME)
    },
    endLoading() {
      // It lifts the covers of all pages: the one that was opened meanwhile keeps its own.
      if (this.$page.isTop()) app.hideLoading()
      this.$page.stopPullDownRefresh()
    },
    applyGoods(answer: GoodsAnswer) {
      const goods = answer.detail
      // A buyer behind an open sheet or notice keeps what was chosen.
      const menu = this.menu()
      const isChoosing = menu?.showBuyMenu || menu?.showBuytips
      // Members that an answer lacks stay, but neither an activity's limits nor what points can pay.
      const { group_id, balance } = answer
      // The last two members overwrite even when undefined: a balance of 50 from before is gone if
      // the new answer has none.
      this.goodsRes = { ...this.goodsRes, ...answer, group_id, balance }
      this.coupon_list = offerCards(answer).filter(this.isOffered)
      Object.assign(this, {
        spike_id: activityId(goods.spike_id),
        group_id: activityId(goods.group_id),
        bargain_id: activityId(goods.bargain_id),
        free_id: activityId(goods.free_id),
        isMemberExclusiveGoods: isSame(goods.member_exclusive, 1),
      })
      // With the sheet open on sku 12, an answer listing 10 and 12 keeps 12, while one listing 10
      // and 11 selects 10. An empty list gives ''.
      if (!isChoosing || !findSku(goods.sku, this.goods_sku_id))
        this.goods_sku_id = goods.sku[0]?.spec_sku_id ?? ''
      this.memberCardPopupVisible = Boolean(
        goods.member_exclusive_remark && goods.member_exclusive_url && this.userInfo.user_id,
      )
      this.noticeSoldOut()
      this.remember(answer)
      this.judgeActivities()
      if (this.group_id) this.getGroupList()
      this.startBarrage()
      this.fetchBusinessData()
    },
    noticeSoldOut() {
      if (toNumber(this.detail?.sku_count) > 0 || this.has_stock) return
      // Set before the timer starts, so that another answer doesn't schedule the panel again while
      // the flag holds.
      this.has_stock = true
      setTimeout(() => (this.showTopPopup = true), SOLD_OUT_PANEL)
    },
    /** For the pages after this one: the customer service of the goods, and the reward of a visit. */
    remember({ community, money, bargain_group_id: group }: GoodsAnswer) {
      const cards = storage.get<Record<string, unknown>>('community') ?? {}
      if (community) storage.set('community', { ...cards, [this.goods_id]: community })
      else storage.remove('community')
      if (!this.isBargain) return
      // Money 5 and group 8 are stored as "5|8"; without a group it is "5|".
      if (money) storage.set('bargainvisit', `${money}|${group ?? ''}`)
      else storage.remove('bargainvisit')
    },
    async fetchBusinessData() {
      const { bus_id: business = '' } = this.detail ?? {}
      // Not awaited, so slow stores don't hold up the end of loading; if they fail, the earlier
      // list stays.
      fetchBusinessStores(business, this.goods_id)
        .then((stores) => (this.businessList = stores.map(withOpeningHours)))
        .catch(() => undefined)
      // A failure falls back to the current info, so endLoading below is still reached.
      this.businessInfo = await fetchBusiness(business).catch(() => this.businessInfo)
      this.endLoading()
    },
    async refreshSetting() {
      // A failed request and an empty answer both become null here, which keeps the setting
      // already held.
      this.shopSetting = (await fetchShopSetting().catch(() => null)) ?? this.shopSetting
    },
  },
})
