import { defineComponent } from 'vue'
import { checkArea, locateArea } from '@/common/area'
import { findPlace, findPoint, type Place, type Point } from '@/common/place'
import type { AreaRecord } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'
import { fetchWeather, type Weather } from './api'

/** Names the person's area, city and weather in the header. A lookup that fails shows nothing of its own. */
export const areaLookups = defineComponent({
  data: () => ({
    aidRes: {} as AreaRecord,
    locationRes: {} as { result?: Place },
    weather: {} as Weather,
  }),
  computed: {
    hasAreas(): boolean {
      return toNumber(this.settingData.agent_open) === 1
    },
    showsCity(): boolean {
      return isSame(this.settingData.is_display_location, 1)
    },
    placeInputs(): { agentName: string; agentJump: boolean } {
      if (this.hasAreas) return { agentName: this.aidRes.areaname || '正在定位', agentJump: true }
      if (!this.showsCity) return { agentName: '', agentJump: true }
      const city = this.$util.deepGet(this.locationRes, 'result.addressComponent.city', '')
      return { agentName: city || '正在定位', agentJump: false }
    },
  },
  methods: {
    async findCity(point: Point) {
      this.locationRes = { result: await findPlace(point) }
      hideLoadingIndicator()
    },
    async lookUpCity() {
      const point = await findPoint()
      if (!point.lat || !point.lng) return
      await this.findCity(point)
      this.weather = await fetchWeather(point)
    },
    async lookUpArea(point?: Point) {
      this.aidRes = await locateArea(point)
    },
    /** True when the person has gone back from a picked area to the one that the phone is in. */
    async checkArea() {
      this.$store.dispatch('getTabBarData')
      if (!(await checkArea(this.settingData, () => this.$page.isTop()))) return false
      await this.lookUpArea()
      return true
    },
    /** A tap on the city: fresh weather, and the page that tells more. */
    async openWeather() {
      showLoadingIndicator()
      const point = await findPoint('wgs84', true)
      this.weather = await fetchWeather(point)
      await this.lookUpArea(point)
      if (!this.$page.isTop()) return
      this.navigationTo('pages/subPages/weather/index')
      await this.findCity(point)
    },
  },
})
