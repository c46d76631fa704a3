import { app } from '@/common/app'
import { untilShort } from '@/common/pagedList'
import type { Numeric, PageOf } from '@/common/records'
import { expectRecord, isRecord, listOf, pageWithLists, readJson, toNumber, withLists } from '@/common/values'
import type { ChargingRule } from '@/components/parking/tariff'

export interface ListedCarPark {
  id: Numeric
  name?: string
  /** As it is to be read: "1.2km". */
  distance_format?: string
}

export const fetchCarParks = async ({ page, ...search }: { page: number } & Record<string, unknown>) => {
  const { data } = await app._getP<PageOf<ListedCarPark> | null>('parking.Index/lists', { ...search, page })
  const { data: rows, per_page: size } = pageWithLists(expectRecord(data))
  return untilShort(rows, page, toNumber(size) || Infinity)
}

interface Tariff {
  free_time?: Numeric
  free_hours?: Numeric
  rules: ChargingRule[]
}

/** "08:00" to "10:00". */
export type Slot = [start: string, end: string]

export interface CarPark {
  id: Numeric
  name?: string
  quaimg?: string[]
  template?: Tariff
  book_time_list?: Slot[]
}

/** They come as JSON text. If it is broken, no prices show. */
const readRules = (rules: unknown) =>
  listOf((typeof rules === 'string' ? readJson(rules) : rules) as ChargingRule[] | undefined)

export const fetchCarPark = async (store_id: Numeric): Promise<CarPark> => {
  const { data } = await app._getP<CarPark | null>('parking.Index/store', { store_id })
  const { template, ...park } = withLists(expectRecord(data), 'quaimg', 'book_time_list')
  park.book_time_list = park.book_time_list?.filter((slot) => Array.isArray(slot) && slot[0])
  if (!isRecord(template)) return park
  return { ...park, template: { ...template, rules: readRules(template.rules).filter(isRecord) } }
}

export interface ParkingArea {
  area_id: Numeric
  name?: string
  /** Free spaces in the slot. */
  remain?: Numeric
}

export const fetchAreas = async (store_id: Numeric, day: string, [start, end]: Slot) => {
  const time = `${day} ${start}-${end}`
  const { data } = await app._getP<ParkingArea[] | null>('parking.index/getParkingSpace', { time, store_id })
  return listOf(data)
}

export interface Booking {
  store_id: Numeric
  /** Of the car. */
  number: string
  area_id: Numeric
  /** "2026-05-01 08:00". */
  time: string
}

/** Gives the id of the new order. */
export const bookSpace = async (booking: Booking) =>
  (await app._postP<{ id?: Numeric } | null>('parking.index/book', { ...booking })).data?.id ?? ''
