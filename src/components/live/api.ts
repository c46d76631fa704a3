import { app } from '@/common/app'
import type { Numeric, State } from '@/common/records'
import { withLists } from '@/common/values'

export interface LiveRoom {
  room_id: Numeric
  name?: string
  /** 1 live, 2 announced, 3 replay. */
  status?: State<1 | 2 | 3>
  pv?: Numeric
  start_time?: string
  share_img?: string
  labels?: string[]
  logo?: string
  shop_name?: string
  sub_title?: string
}

export interface Rooms {
  living?: LiveRoom[]
  replay?: LiveRoom[]
}

/** By their ids, joined by ",". */
export const fetchRooms = async (id: string) => {
  const { data } = await app._postP<{ data?: Rooms } | null>('live.live/getIndexLiveRoom', { id })
  return withLists(data?.data, 'living', 'replay') ?? {}
}

export const countView = (id: Numeric) => app._post_form('live.live/addLivePV', { id })
