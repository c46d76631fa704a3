import { askOrLeave } from '@/common/askOrLeave'
import type { ImageRecord } from '@/common/records'
import { expectRecord, withLists } from '@/common/values'

export interface Trace {
  /** "YYYY-MM-DD HH:mm:ss" */
  AcceptTime?: string
  AcceptStation?: string
}

export interface Express {
  expressName?: string
  /** Number of the waybill. */
  LogisticCode?: string
  Traces?: Trace[]
  address?: { region?: { province?: string; city?: string; region?: string }; detail?: string }
  /** When the order was placed. */
  time?: string
  goods?: { image?: ImageRecord | ImageRecord[]; goods_name?: string }[]
}

export const fetchExpress = async (order_id: string, leave: () => void) => {
  const { data } = await askOrLeave<{ express?: Express }>('GET', 'user.order/express', { order_id }, leave)
  return withLists(expectRecord(data?.express), 'Traces', 'goods', 'goods.image')
}
