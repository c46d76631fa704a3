import { manifest } from '@/config/manifest'
import { explainPermission } from './permissionReasons'
import { openAddress } from './browser'
import { isPhone } from './system'

export interface Position {
  latitude: number | string
  longitude: number | string
  accuracy?: number
  speed?: number
  [member: string]: unknown
}

const isAbroad = (lat: number, lng: number) => lng < 72.004 || lng > 137.8347 || lat < 0.8293 || lat > 55.8271

const { sin, cos, sqrt, abs, PI } = Math
const waves = (value: number, parts: [number, number][]) =>
  parts.reduce((sum, [height, length]) => sum + (height * sin((value / length) * PI) * 2) / 3, 0)

/** Chinese maps use other coordinates (GCJ-02) than satellites (WGS 84), some hundred metres away. */
export const toChineseMap = (latitude: number, longitude: number) => {
  if (isAbroad(latitude, longitude)) return { latitude, longitude }
  const [x, y] = [longitude - 105, latitude - 35]
  const common = waves(x, [
    [20, 1 / 6],
    [20, 1 / 2],
  ])
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * sqrt(abs(x)) +
    common +
    waves(y, [
      [20, 1],
      [40, 3],
      [160, 12],
      [320, 30],
    ])
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * sqrt(abs(x)) +
    common +
    waves(x, [
      [20, 1],
      [40, 3],
      [150, 12],
      [300, 30],
    ])
  const EQUATOR = 6378245
  const FLATTENING = 0.00669342162296594323
  const angle = (latitude / 180) * PI
  const bulge = 1 - FLATTENING * sin(angle) ** 2
  const perNorth = ((EQUATOR * (1 - FLATTENING)) / (bulge * sqrt(bulge))) * PI
  const perEast = (EQUATOR / sqrt(bulge)) * cos(angle) * PI
  return { latitude: latitude + (north * 180) / perNorth, longitude: longitude + (east * 180) / perEast }
}

const askForFix = async (options: PositionOptions) => {
  if (isPhone()) return (await import('@capacitor/geolocation')).Geolocation.getCurrentPosition(options)
  return new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  )
}

/** Rejects if the phone doesn't know its position, or the person doesn't allow it to tell. */
export const locate = async (type = 'wgs84'): Promise<Position> => {
  explainPermission('location')
  const { coords } = await askForFix({ enableHighAccuracy: true, timeout: 30000 })
  const point = { latitude: coords.latitude, longitude: coords.longitude }
  return {
    accuracy: coords.accuracy,
    speed: coords.speed ?? -1,
    ...(type === 'gcj02' ? toChineseMap(point.latitude, point.longitude) : point),
  }
}

export interface MapPoint {
  latitude: number | string
  longitude: number | string
  name?: string
  address?: string
}

export const openMap = async ({ latitude, longitude, name = '', address = '' }: MapPoint) => {
  const title = encodeURIComponent(name || address)
  const place = `position=${longitude},${latitude}&name=${title}`
  const source = encodeURIComponent(manifest.name)
  await openAddress(`https://uri.amap.com/marker?${place}&src=${source}&callnative=${isPhone() ? 1 : 0}`)
}
