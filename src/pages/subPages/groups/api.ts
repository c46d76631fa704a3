import { app } from '@/common/app'
import type { Numeric, State, Switch } from '@/common/records'
import { isRecord, withLists } from '@/common/values'
import type { GoodsDetail, SpecGroup } from '@/components/goods/goods'

/** The goods that a group buys, and what the group pays for it. */
export interface GroupGoods extends GoodsDetail {
  /** Of the activity. */
  groups_id?: Numeric
  groups_group_id?: Numeric
  /** How many make a group. */
  group_number?: Numeric
  groups_price?: Numeric
  price?: Numeric
  already_spell?: Numeric
  /** 1: this user may still buy `limit_num` pieces. */
  is_limit?: Switch
}

export interface GroupMember {
  /** Empty for a place that is still free. */
  avatarUrl?: string
  /** 1: has opened the group. */
  groups_captain?: Numeric
}

export interface GroupRecord {
  user?: { avatarUrl?: string; nickName?: string }
  create_time?: string
}

export interface Group {
  detail: GroupGoods
  specData?: SpecGroup[]
  userData?: GroupMember[]
  orderData?: GroupRecord[]
  /** `overtime` counts Unix seconds. */
  last_number?: { lastnumber?: Numeric; overtime?: Numeric }
  /** 0 running, 1 and 3 complete, 2 failed. */
  status?: State<0 | 1 | 2 | 3>
}

interface GroupKeys {
  order_id: string
  groups_group_id: string
  /** 1: the countdown on the phone has ended. */
  groups_end?: 1
}

const askGroup = async (keys: GroupKeys & { list_rows?: 'all' }) => {
  const { data } = await app._getP<Group | null>('groups.Groups/groupDetail', { ...keys })
  return withLists(
    data,
    'detail.image',
    'detail.sku',
    'specData',
    'specData.spec_item_list',
    'userData',
    'orderData',
  )
}

export const fetchGroup = async (keys: GroupKeys) => {
  const group = await askGroup(keys)
  return isRecord(group?.detail) ? group : null
}

/** All that have bought; nothing when the answer leaves them out. */
export const fetchAllRecords = async (keys: GroupKeys) =>
  (await askGroup({ ...keys, list_rows: 'all' }))?.orderData
