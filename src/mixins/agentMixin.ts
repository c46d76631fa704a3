import { defineComponent } from 'vue'
import { fetchAddressAt, fetchAreaTip, locateArea } from '@/common/area'
import { app } from '@/common/app'
import type { AreaRecord } from '@/common/records'
import { toNumber } from '@/common/values'
import { showModal } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

const DAY = 24 * 60 * 60 * 1000

/** Finds the area that the phone is in, and the city's name for the header. */
export const agentMixin = defineComponent({
  data: () => ({
    agentMixin_aidRes: {} as AreaRecord,
    agentMixin_locationRes: {} as Record<string, unknown>,
  }),
  computed: {
    agentMixin_cAgentOpen(): boolean {
      return toNumber(this.settingData.agent_open) === 1
    },
    agentMixin_cAgentName(): string {
      return this.agentMixin_aidRes.areaname || '正在定位'
    },
    agentMixin_cLocationName(): string {
      return this.$util.deepGet(this.agentMixin_locationRes, 'result.addressComponent.city', '')
    },
  },
  methods: {
    async agentMixin_checkAgentIfNeeded() {
      if (!this.agentMixin_cAgentOpen) return this.agentMixin_fetchLocationRes()
      await this.agentMixin_fetchAidRes()
      await this.agentMixin_checkAgent()
    },
    async agentMixin_fetchAidRes() {
      const area = await locateArea().catch(() => null)
      if (area) this.agentMixin_aidRes = area
    },
    async agentMixin_checkAgent() {
      const { latitude, longitude } = await app.getLocation()
      if (!latitude || !longitude) return
      const tip = await fetchAreaTip({ latitude, longitude }).catch(() => null)
      if (toNumber(tip?.status) !== 1) return
      if (toNumber(this.settingData.agent_tip_switch) === 1) {
        showModal({ title: '友情提示', content: `定位到您在${tip?.areaname ?? ''},是否切换到该地区？` })
      } else if (toNumber(this.settingData.agent_auto_switch) === 1) {
        const last = storage.get<number>('lastAutoSwitchTime') ?? 0
        if (Date.now() - last >= DAY) storage.set('lastAutoSwitchTime', Date.now())
      }
    },
    async agentMixin_fetchLocationRes() {
      const { latitude, longitude } = await app.getLocation()
      if (!latitude || !longitude) return
      const address = await fetchAddressAt({ latitude, longitude }).catch(() => null)
      if (address) this.agentMixin_locationRes = { ...address }
    },
  },
})
