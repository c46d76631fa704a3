import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { expectRecord, listOf } from '@/common/values'

/** A named part of a store's car park. */
export interface ParkingArea {
  id: Numeric
  name?: string
  total?: Numeric
  /** Spaces that are still free. */
  remain?: Numeric
}

export const fetchAreas = async (store_id: Numeric) => {
  const { data } = await app._getP<{ area?: ParkingArea[] } | null>('parking.merchant/store', { store_id })
  return listOf(data?.area)
}

/** What can be changed of it. */
export type StoredArea = Pick<ParkingArea, 'name' | 'total'>

export const fetchArea = async (area_id: string): Promise<StoredArea> => {
  const { data } = await app._getP<{ area_name?: string; total?: Numeric } | null>('parking.merchant/area', {
    area_id,
  })
  const { area_name: name, total } = expectRecord(data)
  return { name, total }
}

export interface AreaForm {
  bus_id: string
  store_id: Numeric
  /** Empty for a new area. */
  area_id: string
  name: string
  /** How many cars fit in. */
  space: string
}

export const saveArea = (form: Omit<AreaForm, 'name' | 'space'> & { name?: string; space?: Numeric }) =>
  app._postP('parking.merchant/editArea', { ...form })
export const removeArea = (area_id: string) => app._postP('parking.merchant/delArea', { area_id })
