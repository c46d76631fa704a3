import { app } from '@/common/app'
import type { Numeric, PageOf } from '@/common/records'
import type { Params } from '@/common/requests'
import { expectRecord, listOf, pageWithLists } from '@/common/values'

/** A province as travellers see it: its picture and its weather. */
export interface Province {
  province_code: Numeric
  province_name?: string
  image_url?: string
  weather?: string
  weather_image?: string
  temperature?: Numeric
  text?: string[]
}

const ROUTE = 'province/lists'

/** All of them, the nearest first. */
export const fetchProvinces = async (point: Params) =>
  listOf((await app._getP<Province[] | null>(ROUTE, { ...point, whole: 1 })).data)

export const fetchProvincePage = async (search: Params) =>
  pageWithLists(expectRecord((await app._getP<PageOf<Province> | null>(ROUTE, search)).data), 'text')
