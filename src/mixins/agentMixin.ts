import { defineComponent } from 'vue'
import { checkArea, hasAreas, locateArea } from '@/common/area'
import { fetchAddressAt, findPoint, type Place } from '@/common/place'
import type { AreaRecord } from '@/common/records'

/** Finds the area that the phone is in, and the city's name for the header. */
export const agentMixin = defineComponent({
  data: () => ({
    agentMixin_aidRes: {} as AreaRecord,
    agentMixin_locationRes: {} as { result?: Place },
  }),
  computed: {
    agentMixin_cAgentOpen(): boolean {
      return hasAreas(this.settingData)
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
      const point = await findPoint()
      if (!point.lat || !point.lng) return
      const address = await fetchAddressAt(point).catch(() => null)
      if (address) this.agentMixin_locationRes = { ...address }
    },
  },
})
