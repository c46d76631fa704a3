import { app } from '@/common/app'
import type { GoodsRow } from '@/common/goods'
import type { Point } from '@/common/place'
import type { Numeric, PageOf, ServerLink } from '@/common/records'
import type { UserDetail } from '@/components/page/layout'
import type { VoucherCoupon } from './components/Voucher.vue'

export interface TopCategory {
  category_id: Numeric
  name?: string
  /** 2: opens its link instead of listing goods. */
  link_type?: Numeric
  link?: ServerLink
  [member: string]: unknown
}

export interface Weather {
  weather?: string
  [member: string]: unknown
}

export const fetchUserDetail = async () =>
  (await app._getP<UserDetail>('user.index/detail', { no_login: 1 })).data

export const fetchShareSetting = async () =>
  (await app._postP<{ is_follow?: Numeric }>('user.index/getShareSetting', { no_login: 1 })).data

export const fetchVouchers = async (isFollowWechat: boolean) =>
  (
    await app._getP<VoucherCoupon[] | unknown>('voucher.Voucher/VoucherCoupon', {
      no_login: 1,
      collection_or_follow: isFollowWechat ? '5' : '',
    })
  ).data ?? null

export const fetchGroupLeader = async () =>
  (await app._postP<object | null>('cgp.Reg/getBindReg', { no_login: 1 })).data

export const fetchTopCategories = async () =>
  (await app._getP<TopCategory[] | null>('Category/getCateList')).data ?? []

export const PAGE_SIZE = 20

export const fetchCategoryGoods = async (categoryId: Numeric, page: number) => {
  const query = { page, listRow: PAGE_SIZE, sortType: 'all', sortPrice: 'price', category_id: categoryId }
  return (await app._getP<{ list?: PageOf<GoodsRow> }>('goods/lists', query)).data?.list?.data ?? []
}

export const fetchWeather = async (point: Point) =>
  (await app._getP<Weather[] | null>('weather', point)).data?.[0] ?? {}
