import { reactive } from 'vue'
import { app } from '@/common/app'
import { checkArea, locateArea } from '@/common/area'
import { findPlace, findPoint, type Place, type Point } from '@/common/place'
import type { AppSetting, AreaRecord } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'
import { store } from '@/store'
import { fetchWeather, type Weather } from './api'

const UNKNOWN = '正在定位'

export class HomePlace {
  aidRes: AreaRecord = {}
  locationRes: { result?: Place } = {}
  weather: Weather = {}

  async findArea(point?: Point) {
    this.aidRes = await locateArea(point)
  }

  async findCity(point: Point) {
    this.locationRes = { result: await findPlace(point) }
    hideLoadingIndicator()
  }

  async findCityAndWeather() {
    const point = await findPoint()
    if (!point.lat || !point.lng) return
    await this.findCity(point)
    this.weather = await fetchWeather(point)
  }

  /** True when the person has gone back from a picked area to the one that the phone is in. */
  async checkArea(setting: AppSetting, isAsked: () => boolean) {
    store.dispatch('getTabBarData')
    if (!(await checkArea(setting, isAsked))) return false
    await this.findArea()
    return true
  }

  /** A tap on the city: fresh weather, and the page that tells more. */
  async openWeather(isAsked: () => boolean) {
    showLoadingIndicator()
    const point = await findPoint('wgs84', true)
    this.weather = await fetchWeather(point)
    await this.findArea(point)
    if (!isAsked()) return
    app.navigationTo({ url: 'pages/subPages/weather/index' })
    await this.findCity(point)
  }
}

export const homePlace = () => reactive(new HomePlace()) as HomePlace

export const hasAreas = ({ agent_open: isOpen }: AppSetting) => toNumber(isOpen) === 1

export const showsCity = ({ is_display_location: isShown }: AppSetting) => isSame(isShown, 1)

/** The header names the area, or else the city. */
export const placeInputs = (setting: AppSetting, area: AreaRecord, { result }: HomePlace['locationRes']) => {
  if (hasAreas(setting)) return { agentName: area.areaname || UNKNOWN, agentJump: true }
  if (!showsCity(setting)) return { agentName: '', agentJump: true }
  return { agentName: result?.addressComponent?.city || UNKNOWN, agentJump: false }
}
