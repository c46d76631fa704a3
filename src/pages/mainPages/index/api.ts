/*
 * Asks the back end for the home page's coupons, category goods and weather, and reports accepted
 * terms.
 */
import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { Numeric } from '@/common/records'
import { fetchGoodsPage } from '@/components/catalogue/api'
import type { VoucherCoupon } from './components/Voucher.vue'

export interface Weather {
  weather?: string
  [member: string]: unknown
}

/**
 * Null means an answer without data and leads on to the advert; a rejection passes through, and
 * `checkVoucher` then opens nothing.
 */
export const fetchVouchers = async (isFollowWechat: boolean) =>
  (
    await app._getP<VoucherCoupon[] | unknown>('voucher.Voucher/VoucherCoupon', {
      no_login: 1,
      collection_or_follow: isFollowWechat ? '5' : '',
    })
  ).data ?? null

/**
 * Also the measure by which `openCategory` recognises a full page.
 */
export const PAGE_SIZE = 20

export const fetchCategoryGoods = async (categoryId: Numeric, page: number) => {
  const query = { page, listRow: PAGE_SIZE, sortType: 'all', sortPrice: 'price', category_id: categoryId }
  return (await fetchGoodsPage(query)).data
}

export const fetchWeather = async (point: Point) =>
  (await app._getP<Weather[] | null>('weather', point)).data?.[0] ?? {}

export const acceptTerms = (user: { user_id: Numeric; mobile: string }) => app._postP('user/isRead', user)
