import { app } from '@/common/app'
import type { Numeric, PageOf, State, Switch } from '@/common/records'
import { expectRecord, isMissing, isRecord, listOf, pageWithLists } from '@/common/values'

/** What a live room costs. */
export interface LiveSetting {
  /** 1: applications are paid. */
  open_pay?: Switch
  live_room_cost?: Numeric
  live_actor_cost?: Numeric
}

export interface LiveStore {
  bus_id: Numeric
  name?: string
}

export interface LiveInfo {
  set?: LiveSetting
  store?: LiveStore[]
}

export const fetchLiveInfo = async (): Promise<LiveInfo> => {
  const { set, store } = expectRecord((await app._postP<LiveInfo>('live.live/getSomeInfo')).data)
  return { set: isRecord(set) ? set : undefined, store: listOf(store) }
}

/** What a form sends. */
export interface LiveApplication {
  bus_id?: Numeric
  /** 1: the operator provides the anchor, 2: the merchant brings one. */
  type: number
  /** Milliseconds. */
  start_time: number
  end_time: number
  apply_user_name: string
  notes: string
  anchor_name: string
  anchor_wechat: string
}

/** Gives the id under which the application is paid. */
export const saveApplication = async (application: LiveApplication) => {
  const answer = await app._postP<{ apply_id: Numeric }>('live.live/liveRoomApplySave', {
    ...application,
    source: 2,
  })
  const { apply_id } = expectRecord(answer.data)
  if (isMissing(apply_id)) throw new Error('The application came without its id')
  return apply_id
}

/** An application as the records show it. */
export interface AppliedRoom {
  apply_id?: Numeric
  /** Of the store. */
  name?: string
  file_path?: string
  /** 1 granted, 2 under review, 3 deleted, 4 refused. */
  status?: State<1 | 2 | 3 | 4>
  apply_user_name?: string
  type?: Numeric
  start_time?: string
  end_time?: string
  notes?: string
  pay_price?: Numeric
  /** 10 not paid, 20 paid, 30 paid back. */
  pay_status?: State<10 | 20 | 30>
}

const ROWS = 10

export const fetchApplications = async (bus_id: string, page: number) => {
  const query = { page, size: ROWS, bus_id }
  const { data } = await app._postP<{ data?: PageOf<AppliedRoom> } | null>(
    'live.live/getMyApplyLiveRoom',
    query,
  )
  return pageWithLists(data?.data ?? null)
}
