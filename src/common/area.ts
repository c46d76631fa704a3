import type { Position } from '@/platform/position'
import { storage } from '@/platform/storage'
import { getLocation } from './position'
import type { AreaRecord, Numeric } from './records'
import { postP } from './requests'
import { setSiteInfo } from './site'

/** The regional sub-sites of the platform, and which of them the person is in. */

type Point = Pick<Position, 'latitude' | 'longitude'>
const toParams = ({ latitude, longitude }: Point) => ({ lat: latitude, lng: longitude })

const fetchAreaAt = async (point: Point) =>
  (await postP<AreaRecord | null>('agent.index/getAid', toParams(point))).data ?? {}

export interface AreaTip {
  status?: Numeric
  areaname?: string
  [member: string]: unknown
}

export const fetchAreaTip = async (point: Point) =>
  (await postP<AreaTip | null>('agent.index/aidTip', toParams(point))).data ?? {}

export const fetchAddressAt = async (point: Point) =>
  (await postP<Record<string, unknown> | null>('agent.index/getLocation', toParams(point))).data ?? {}

/** An area picked by hand stays until the next launch: no position overwrites it. */
let picked = false

export const isAreaPicked = () => picked

const pickedArea = () => storage.get<AreaRecord>('aid') ?? {}

export const pickArea = (area: AreaRecord) => {
  picked = true
  storage.set('aid', area)
  setSiteInfo()
}

export const forgetPickedArea = () => {
  picked = false
}

/** The area that the phone is in, for this and every later request; one picked by hand, also meanwhile, stays. */
export const locateArea = async (point?: Point) => {
  if (picked) return pickedArea()
  const area = await fetchAreaAt(point ?? (await getLocation()))
  if (picked) return pickedArea()
  storage.set('aid', area)
  setSiteInfo()
  return area
}
