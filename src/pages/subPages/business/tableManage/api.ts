import { app } from '@/common/app'
import { untilShort } from '@/common/pagedList'
import type { Numeric, PageOf } from '@/common/records'
import { listOf, toNumber } from '@/common/values'

/** A part of a store, such as a hall or a floor. */
export interface Region {
  id: Numeric
  name?: string
}

/** A table, known by the number of the printed code that stands on it. */
export interface Table {
  id: Numeric
  desk?: Numeric
  /** What its QR code says. */
  url?: string
  update_time?: string
}

export const fetchRegions = async (store: Numeric) =>
  listOf((await app._getP<Region[] | null>('matter.matter/regionList', { business_store_id: store })).data)

/** `size`: when a list is read again, how many rows it has had from this page on. */
export const fetchTables = async (
  store: Numeric,
  region: Numeric,
  page: number,
  size = 0,
): Promise<PageOf<Table>> => {
  const query = { business_store_id: store, region_id: region, page }
  const { data } = await app._getP<{ data?: Table[]; per_page?: Numeric } | null>(
    'matter.matter/matterList',
    query,
  )
  const sheet = untilShort(data?.data, page, toNumber(data?.per_page) || Infinity)
  const missing = size - sheet.data.length
  if (missing <= 0 || sheet.last_page === page) return sheet
  const further = await fetchTables(store, region, page + 1, missing)
  // All these rows count as one page, so there are fewer pages.
  return { data: [...sheet.data, ...further.data], last_page: toNumber(further.last_page) - 1 }
}

export const removeTable = (id: Numeric) => app._postP('matter.matter/matterDel', { id })

export const addRegion = (form: { name: string; business_store_id: Numeric }) =>
  app._postP('matter.matter/bindRegion', form)

export interface TableForm {
  business_store_id: string
  region_id: string
  desk: string
  /** The number of the printed code. */
  id: string
}

export const bindTable = (form: TableForm) => app._postP('matter.matter/bindMatter', { ...form })
export const renameTable = (form: TableForm) => app._postP('matter.matter/matterPut', { ...form })
