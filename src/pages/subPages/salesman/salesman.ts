import { dateFormat } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import type { BoundMerchant } from './api'

export interface MerchantRow {
  id?: Numeric
  title?: string
  logo?: string
  expirationTime: string
  bindingTime: string
  rebate?: Numeric
}

export const merchantRow = ({
  bus_id: id,
  bus_name: title,
  logo,
  expire_time,
  bind_time,
  income: rebate,
}: BoundMerchant): MerchantRow => ({
  id,
  title,
  logo,
  rebate,
  expirationTime: dateFormat(expire_time, { fallback: '' }),
  bindingTime: isSame(bind_time, -1) ? '长期绑定' : String(bind_time ?? ''),
})
