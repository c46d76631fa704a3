import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { fetchAddressAt, fetchAreaTip, forgetPickedArea, isAreaPicked, locateArea } from '@/common/area'
import type { AreaRecord } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import { hideLoadingIndicator, showModal } from '@/platform/dialogs'
import type { Position } from '@/platform/position'
import { storage } from '@/platform/storage'
import { fetchWeather, type Weather } from './api'

const DAY = 24 * 60 * 60 * 1000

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
      const position = await app.getLocation()
      if (!position.latitude || !position.longitude) return false
      const { status, areaname = '' } = await fetchAreaTip(position)
      if (toNumber(status) !== 1 || !this.$page.isTop()) return false
      if (isSame(this.settingData.agent_tip_switch, 1)) {
        const content = `定位到您在${areaname},是否切换到该地区？`
        const { confirm } = await showModal({ title: '友情提示', content })
        if (!confirm || !isAreaPicked()) return false
        forgetPickedArea()
        await this.lookUpArea()
        return true
      }
      if (isSame(this.settingData.agent_auto_switch, 1)) {
        const last = storage.get<number>('lastAutoSwitchTime') ?? 0
        if (Date.now() - last >= DAY) storage.set('lastAutoSwitchTime', Date.now())
      }
      return false
    },
    /** A tap on the city: fresh weather, and the page that tells more. */
    async openWeather() {
      const position = await app.getLocation('wgs84', true)
      this.weather = await fetchWeather(toPoint(position))
      await this.lookUpArea(position)
      if (!this.$page.isTop()) return
      this.navigationTo('pages/subPages/weather/index')
      await this.findCity(position)
    },
  },
})
