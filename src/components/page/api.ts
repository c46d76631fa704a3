import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { Numeric } from '@/common/records'
import type { Layout } from './layout'

/** The layout of the home page for a position, or of the page with this id. */
export const fetchLayout = async (query: Point | { page_id?: string }) =>
  (await app._getP<Layout>('diy.Diy/getHomeConfigInfo', query)).data

/** Whether an advert that shows at a rate shows this time. */
export const fetchAdvertLuck = async (rate: Numeric) =>
  (await app._getP<boolean>('diy.Diy/getUserAdvertisement', { no_login: 1, rate })).data === true
