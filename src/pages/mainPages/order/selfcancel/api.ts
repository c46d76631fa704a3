import { app } from '@/common/app'
import { askOrLeave } from '@/common/askOrLeave'
import type { ImageRecord, Numeric, State, Switch } from '@/common/records'
import { expectRecord, isSame, withLists } from '@/common/values'
import { redeemOwnCodes, type Delivery, type OrderGoods, type Status } from '@/components/order/api'
import type { CodeRecord } from '@/components/order/parts'
import type { TypeNumber } from '@/components/order/types'

export interface DeskCode extends CodeRecord {
  vercode_id: Numeric
  code?: Numeric
  /** Title of the gift package that it belongs to. */
  gift_title?: string
  is_give?: Switch
}

export interface DeskGoods extends Pick<OrderGoods, 'refund' | 'is_give'> {
  goods_name?: string
  goods_attr?: string
  total_num?: Numeric
  image?: ImageRecord | ImageRecord[]
  /** Whom it was bought for. */
  name?: string
  mobile?: Numeric
}

export interface DeskOrder {
  /** Begins with "P" when a parking space was booked. */
  order_no?: string
  /** Of a parking: 0 cancelled, 1 booked, 2 in, 3 out. */
  status?: State<0 | 1 | 2 | 3>
  create_time?: string
  book_start_time?: Numeric
  book_end_time?: Numeric
  begin_time?: Numeric
  pay_time?: Numeric
  parking_fee?: { stay_time?: string; total_price?: Numeric; free_hours?: Numeric }
  pay_type?: string
  pay_price?: Numeric
  total_price?: Numeric
  pay_status?: Status<10 | 20>
  /** 1: the car did not leave in time after it was paid for. */
  leave_status?: State<0 | 1>
  order_type?: TypeNumber
  number?: string
  store?: { id?: Numeric; name?: string }
  goods?: DeskGoods[]
  real_name?: string
  real_idcard?: string
  card_mode_remark?: string
  activity_card?: {
    card_title?: string
    card_no?: string
    name?: string
    id_card?: string
    phone?: Numeric
  }[]
}

export interface Desk {
  vercode?: DeskCode[]
  /** 3 and 4: codes to be used; any other: to collect goods. */
  express_type?: Delivery
  storeList?: { id: Numeric; name?: string }[]
  order?: DeskOrder
  goods?: DeskGoods[]
  bus_name?: string
  order_id?: Numeric
}

export interface DeskQuery {
  order_type: string
  bus_id: string
  order_id: string
  code: string
  flag?: string
}

const DESK_LISTS = [
  'vercode',
  'storeList',
  'goods',
  'goods.image',
  'order.goods',
  'order.goods.image',
  'order.activity_card',
] as const

/** The back end sends 1 in place of the record if the code belongs to another merchant or store. */
export const fetchDesk = async (
  { order_id, bus_id, code, flag }: DeskQuery,
  leave: () => void,
): Promise<Desk | 'elsewhere'> => {
  const search = { order_id, bus_id, code, bus_new: 1, ...(flag && { flag }) }
  const { data } = await askOrLeave<Desk | Numeric>('POST', 'merchant.index/codeDetail', search, leave)
  return isSame(data, 1) ? 'elsewhere' : withLists(expectRecord(data as Desk), ...DESK_LISTS)
}

export const redeem = (isBuyer: boolean, form: Record<string, unknown>) =>
  isBuyer ? redeemOwnCodes(form) : app._postP('merchant.index/checkCode', form)
