import { reactive } from 'vue'
import { app } from '@/common/app'
import { hasAreas, isElsewhere, locateArea } from '@/common/area'
import { outcomeOf } from '@/common/lostConnection'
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

  /** The point that city and weather were last asked for. */
  private asked = ''

  /** Asks only if the phone has moved since. */
  async findCityAndWeather() {
    const point = await findPoint()
    const here = `${point.lat} ${point.lng}`
    if (!point.lat || !point.lng || this.asked === here) return
    this.asked = here
    try {
      await this.findCity(point)
      const weather = await fetchWeather(point)
      if (this.asked === here) this.weather = weather
    } catch (failure) {
      // What the back end refuses, it would refuse again.
      if (this.asked === here && outcomeOf(failure) === 'unknown') this.asked = ''
    }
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

/** The header names the area, or else the city, and how the weather is there. */
export const placeInputs = (
  setting: AppSetting,
  area: AreaRecord,
  { locationRes, weather }: Pick<HomePlace, 'locationRes' | 'weather'>,
) => {
  // The weather is that of the phone.
  if (hasAreas(setting))
    return { agentName: area.areaname || UNKNOWN, agentJump: true, weather: isElsewhere() ? {} : weather }
  if (!showsCity(setting)) return { agentName: '', agentJump: true, weather }
  return { agentName: locationRes.result?.addressComponent?.city || UNKNOWN, agentJump: false, weather }
}
