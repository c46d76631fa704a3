import { app } from '@/common/app'
import { fetchSetting } from '@/common/appSetting'
import type { Sku } from '@/components/goods/goods'
import type { ImageRecord, Numeric, PageOf, Switch } from '@/common/records'
import { isSame, pageWithLists } from '@/common/values'

/** A goods item with a film. */
export interface VideoGoods {
  goods_id: Numeric
  goods_name: string
  image?: ImageRecord[] | null
  video?: ImageRecord | null
  sku?: Sku[] | null
  is_member_price?: Switch
  /** What a distributor earns on one sale. */
  dealer_money?: Numeric
  /** 1: comments fly over the film. */
  is_video_danmaku?: Switch
  /** Not empty: the user has collected it. */
  viwdew?: unknown[] | null
  /** How many have collected it. */
  statis?: Numeric
}

/** The first page starts with the goods that is asked for. */
export const fetchVideos = async (search: { page: number; goods_id?: Numeric }) => {
  const { data } = await app._postP<PageOf<VideoGoods> | null>('videolist.Videolist/getVideoList', search)
  return pageWithLists(data, 'image', 'sku', 'viwdew')
}

export const collectVideo = (goods_id: Numeric, type: 1 | -1) =>
  app._postP('videolist.Videolist/addVideoStatis', { goods_id, type })

/** Whether people see what a distributor earns. */
export const fetchDealerSwitch = async () => {
  const { is_open: isOpen, user_diy: isShown } = (await fetchSetting(app._postP))?.dealer_basic ?? {}
  return isSame(isOpen, 1) && isSame(isShown, 1)
}
