/*
 * Splits the ranking into a podium and the rows below it, and marks the user's own row there or
 * appends one.
 */
import type { Numeric } from '@/common/records'
import { removeEmpty } from '@/common/util'
import { isSame } from '@/common/values'
import type { RankRecord, Ranking } from './api'

export interface RankRow {
  id?: Numeric
  avatar?: string
  nickname?: string
  rank?: Numeric
  time?: string
  /**
   * Set on the rows below the podium only.
   */
  isMine?: boolean
}

const toRow = (record: RankRecord, rank?: Numeric): RankRow => ({
  id: record.user_id,
  avatar: record.avatarUrl,
  nickname: record.nickName,
  rank,
  time: record.clock_time,
})

const PODIUM = 3

/** The first three, and the others; whoever looks always finds himself among these, or at their end. */
export const splitRanking = ({ list = [], user = {} }: Ranking, me: RankRecord = {}) => {
  // The rank is the place in the list, counted from 1, so the list must arrive in order.
  const rows = list.map((record, place) => toRow(record, place + 1))
  const others = rows.slice(PODIUM).map((row) => ({ ...row, isMine: isSame(row.id, user.user_id) }))
  // Also true for somebody on the podium, who then appears twice. In the added row, me fills in
  // what removeEmpty takes out of user.
  if (!others.some(({ isMine }) => isMine))
    others.push({ ...toRow({ ...me, ...removeEmpty(user) }, user.Ranking), isMine: true })
  return { podium: rows.slice(0, PODIUM), others }
}
