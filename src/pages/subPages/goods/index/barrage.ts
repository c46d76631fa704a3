import { defineComponent } from 'vue'
import type { AppSetting } from '@/common/records'
import { isSame } from '@/common/values'
import { storage } from '@/platform/storage'
import { fetchPurchases, type Purchase } from '../api'
import { goodsState } from './goodsState'

const START = 5000
const SHOWN = 5000
const GAP = 3000

/** Recent buyers, shown one after another while the page is looked at. */
export const barrage = defineComponent({
  mixins: [goodsState],
  data: () => ({ barrageList: [] as Purchase[], tipsIndex: 0, showTips: false, barrageTimer: 0 }),
  page: {
    hide() {
      this.stopBarrage()
    },
    unload() {
      this.stopBarrage()
    },
  },
  methods: {
    stopBarrage() {
      clearTimeout(this.barrageTimer)
      this.showTips = false
    },
    later(step: () => void, wait: number) {
      clearTimeout(this.barrageTimer)
      this.barrageTimer = window.setTimeout(step, wait)
    },
    startBarrage() {
      if (this.isHidden || this.$page.closed) return
      this.showTips = false
      this.later(this.setSuccessBarrage, START)
    },
    async setSuccessBarrage() {
      const setting = storage.get<AppSetting>('appSetting')
      if (!isSame(this.$util.deepGet(setting, 'barrage.is_barrage'), 1)) return
      if (this.tipsIndex >= this.barrageList.length) {
        const purchases = await fetchPurchases(this.goods_id).catch(() => [])
        if (!purchases.length || this.isHidden || this.$page.closed) return
        this.barrageList = purchases
        this.tipsIndex = 0
      }
      this.showTips = true
      this.later(this.hideTip, SHOWN)
    },
    hideTip() {
      this.showTips = false
      this.later(() => {
        this.tipsIndex += 1
        this.setSuccessBarrage()
      }, GAP)
    },
  },
})
