import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { ImageRecord, Numeric, PageOf, Switch } from '@/common/records'
import { expectRecord, listOf, pageWithLists, withLists } from '@/common/values'

/** A hotel or a homestay among others. */
export interface HotelStore {
  id: Numeric
  name?: string
  image?: string
  area?: string
  distance?: Numeric
  store_label_arr?: string[]
  /** Of its cheapest room. */
  goods_price?: Numeric
}

export const fetchHotels = async (search: Record<string, unknown>) => {
  const { data } = await app._postP<PageOf<HotelStore> | null>('goods/newHotelStore', search)
  return pageWithLists(data, 'store_label_arr')
}

export interface Facility {
  id?: Numeric
  title?: string
}

export const fetchFacilities = async () => listOf((await app._postP<Facility[] | null>('goods/serve')).data)

export interface PriceOffer {
  list?: { min_price: Numeric; max_price: Numeric; name?: string }[]
  min_price?: Numeric
  max_price?: Numeric
  /** The step of the slider. */
  transition?: Numeric
}

export const fetchPriceBands = async () =>
  withLists(expectRecord((await app._postP<PriceOffer | null>('goods/priceRange')).data), 'list')

export interface CityGroup {
  /** "热门" or a letter. */
  city?: string
  list?: (Point & { name?: string })[]
}

export const fetchCities = async () =>
  listOf(withLists((await app._postP<CityGroup[] | null>('goods/city')).data, 'list'))

export interface HotelRoom {
  goods_id: Numeric
  goods_name?: string
  image?: ImageRecord[]
  serve?: Facility[]
  goods_price?: Numeric
  is_reservation?: Switch
  transport_type?: Numeric
}

export const fetchRooms = async (search: Record<string, unknown>) => {
  const { data } = await app._postP<PageOf<HotelRoom> | null>('goods/hotelGoodsList', search)
  return pageWithLists(data, 'image', 'serve')
}
