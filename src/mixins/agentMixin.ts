import { defineComponent } from 'vue'
import { checkArea, fetchAddressAt, locateArea } from '@/common/area'
import { app } from '@/common/app'
import type { AreaRecord } from '@/common/records'
import { toNumber } from '@/common/values'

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
      const hasSwitched = await checkArea(this.settingData).catch(() => false)
      if (hasSwitched) await this.agentMixin_fetchAidRes()
    },
    async agentMixin_fetchLocationRes() {
      const { latitude, longitude } = await app.getLocation()
      if (!latitude || !longitude) return
      const address = await fetchAddressAt({ latitude, longitude }).catch(() => null)
      if (address) this.agentMixin_locationRes = { ...address }
    },
  },
})
