import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { checkArea, fetchAddressAt, locateArea } from '@/common/area'
import type { AreaRecord } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'
import type { Position } from '@/platform/position'
import { storage } from '@/platform/storage'
import { fetchWeather, type Weather } from './api'

const toPoint = ({ latitude, longitude }: Position) => ({ lat: latitude, lng: longitude })

/** Names the person's area, city and weather in the header. A lookup that fails shows nothing of its own. */
export const areaLookups = defineComponent({
  data: () => ({
    aidRes: {} as AreaRecord,
    locationRes: {} as Record<string, unknown>,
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
    async findCity(position: Position) {
      this.locationRes = await fetchAddressAt(position)
      hideLoadingIndicator()
      const address = this.locationRes.result
      // Other pages read the stored address: an answer without one leaves it.
      if (address && typeof address === 'object') storage.set('location', address)
    },
    async lookUpCity() {
      const position = await app.getLocation()
      if (!position.latitude || !position.longitude) return
      await this.findCity(position)
      this.weather = await fetchWeather(toPoint(position))
    },
    async lookUpArea(position?: Position) {
      this.aidRes = await locateArea(position)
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
      const position = await app.getLocation('wgs84', true)
      this.weather = await fetchWeather(toPoint(position))
      await this.lookUpArea(position)
      if (!this.$page.isTop()) return
      this.navigationTo('pages/subPages/weather/index')
      await this.findCity(position)
    },
  },
})
