import { reactive } from 'vue'
import { app } from '@/common/app'
import { hasAreas, locateArea } from '@/common/area'
import { findPlace, findPoint, type Place, type Point } from '@/common/place'
import type { AppSetting, AreaRecord } from '@/common/records'
import { isSame } from '@/common/values'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'
import { fetchWeather, type Weather } from './api'

const UNKNOWN = '正在定位'

export class HomePlace {
  locationRes: { result?: Place } = {}
  weather: Weather = {}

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

  /** A tap on the city: fresh weather, and the page that tells more. */
  async openWeather(isAsked: () => boolean) {
    showLoadingIndicator()
    const point = await findPoint('wgs84', true)
    this.weather = await fetchWeather(point)
    await locateArea(point)
    if (!isAsked()) return
    app.navigationTo({ url: 'pages/subPages/weather/index' })
    await this.findCity(point)
  }
}

export const homePlace = () => reactive(new HomePlace()) as HomePlace

export const showsCity = ({ is_display_location: isShown }: AppSetting) => isSame(isShown, 1)

/** The header names the area, or else the city. */
export const placeInputs = (setting: AppSetting, area: AreaRecord, { result }: HomePlace['locationRes']) => {
  if (hasAreas(setting)) return { agentName: area.areaname || UNKNOWN, agentJump: true }
  if (!showsCity(setting)) return { agentName: '', agentJump: true }
  return { agentName: result?.addressComponent?.city || UNKNOWN, agentJump: false }
}
