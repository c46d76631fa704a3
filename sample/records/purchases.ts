import type { Address, Holder } from '../../src/pages/subPages/flow/api.ts'

export interface SavedAddress extends Address {
  user_id: number
  /** Ids of province, city and district. */
  codes: string[]
}

let nextAddress = 201

export const createAddress = (given: Partial<SavedAddress> = {}): SavedAddress => ({
  address_id: nextAddress++,
  user_id: 0,
  name: '林小满',
  phone: '13800000000',
  detail: '文三路 398 号 东方通信大厦 3 幢 1206 室',
  default: 0,
  region: { province: '浙江省', city: '杭州市', region: '西湖区' },
  codes: ['330000000', '330100000', '330106000'],
  lat: '30.276820',
  lng: '120.130510',
  ...given,
})

let nextHolder = 401

/** Whom the tickets of a user name. */
export interface SavedHolder extends Holder {
  user_id: number
}

export const createHolder = (given: Partial<SavedHolder> = {}): SavedHolder => ({
  info_id: nextHolder++,
  user_id: 0,
  name: '林小满',
  phone: '13800000000',
  credit_no: '330106199503120022',
  default: 0,
  ...given,
})

export interface CartLine {
  user_id: number
  goods_id: string
  goods_sku_id: string
  count: number
  /** A store's own cart: "store_wm 301" for its deliveries, "store_scan 301" for its tables; "cgp" of the neighbours. */
  cart?: string
}
