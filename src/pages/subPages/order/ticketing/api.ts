import { app } from '@/common/app'
import type { ImageRecord, Numeric, State, Switch } from '@/common/records'
import { isRecord } from '@/common/values'

/** What somebody holds of a campaign in which friends have helped. */
export interface AssistTicket {
  id?: Numeric
  assist_id?: Numeric
  price?: Numeric
  /** 2: unpaid. */
  status?: State<2>
  /** 1: its code may be shown. */
  show_qr?: Switch
  status_text?: string
  param_c?: string
  cover?: string | ImageRecord[]
  title?: string
  stores?: { name?: string }
  /** Unix seconds. */
  check_stime?: Numeric
  check_etime?: Numeric
  check_tips?: string
}

export const fetchTicket = async (id: string): Promise<AssistTicket> => {
  const { data } = await app._postP<AssistTicket | null>('assist.Assist/assistDetail', { id })
  return isRecord(data) ? (data as AssistTicket) : {}
}
