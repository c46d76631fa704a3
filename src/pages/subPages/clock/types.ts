import type { AppSetting } from '@/common/records'
import { isSame } from '@/common/values'
import type { ClockType } from './api'

/** Whether the operator offers this clock-in. */
export const isOffered = ({ clock }: AppSetting, type: ClockType) =>
  isSame(type === '1' ? clock?.is_morning_open : clock?.is_night_open, 1)
