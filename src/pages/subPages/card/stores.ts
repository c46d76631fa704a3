import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { knownMobile } from '@/common/util'
import { isSame } from '@/common/values'
import type { CardStore } from './api'

/** A store as the card pages list it. */
export interface StoreItem {
  id: Numeric
  imgUrl: string
  title: string
  statusStr: string
  isResting: boolean
  distanceStr: string
  phone: string
  latitude: Numeric
  longitude: Numeric
  address: string
  _source: CardStore
}

const STATUS: Record<string, string> = { 1: '营业中', 2: '休息中' }

export const toStoreItem = (store: CardStore): StoreItem => ({
  id: store.id,
  imgUrl: store.storelogo || '',
  title: store.name || '',
  statusStr: STATUS[String(store.week)] ?? '',
  isResting: isSame(store.week, 2),
  distanceStr: `${store.width ?? ''}km`,
  phone: knownMobile(store.mobile),
  latitude: store.lat ?? '',
  longitude: store.lng ?? '',
  address: store.store_introduce || store.detailed_address || '',
  _source: store,
})

export const openStore = ({ _source: { store_id, bus_id } }: StoreItem) =>
  app.navigationTo({ url: 'pages/subPages/shopDetail/shopDetail', query: { store_id, bus_id } })
