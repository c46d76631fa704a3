import { themeMemory } from '../theme.ts'

/** Points that somebody has spent. */
export interface Movement {
  user_id: number
  /** Unix seconds. */
  pay_time: number
  types: number
  update_money: string
  explain: string
}

/** The newest first. */
export const pointsLedger = themeMemory(() => [] as Movement[])
