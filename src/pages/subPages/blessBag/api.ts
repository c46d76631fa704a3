/*
 * Asks the back end about one blessing activity and turns the answers into shapes that can be
 * shown or counted without further checks.
 */
import { app } from '@/common/app'
import type { Numeric, PageOf } from '@/common/records'
import { listOf, pageWithLists, toNumber } from '@/common/values'
import type { Note } from '@/components/content/PassingNotes.vue'
import type { Winner } from '@/components/content/WinnerSwipe.vue'

export const fetchNotes = async (blessing_id: string): Promise<Note[]> => {
  const { data } = await app._postP<string[]>('blessing.Blessing/barrage', { blessing_id })
  // The back end sends bare strings, while a note is an object with its words in `text`.
  return listOf(data).map((text) => ({ text }))
}

export const fetchWinners = async (blessing_id: string) => {
  const { data } = await app._postP<PageOf<Winner> | null>('blessing.blessing/hasPrizeUser', { blessing_id })
  // An answer without a page gives an empty list, so callers can loop over the result without a
  // check for null.
  return pageWithLists(data)?.data ?? []
}

/** How many cards of a kind the person holds. */
export const countCards = async (blessing_id: Numeric, font_index: Numeric) => {
  const asked = { blessing_id, font_index }
  const { data } = await app._postP<{ count?: Numeric } | null>('blessing.blessing/userFontCount', asked)
  return toNumber(data?.count)
}
