import { app } from '@/common/app'
import { beforeArrivals } from '@/common/matters'
import type { Numeric, PageOf } from '@/common/records'
import { isMissing, isSame, listOf } from '@/common/values'

/** A multi-use card that somebody has bought. */
export interface HeldCard {
  id: Numeric
  /** The kind of card: stores and uses are asked for by it. */
  card_id?: Numeric
  card_number?: string
  logo?: string
  /** Its background. */
  image?: string
  title?: string
  /** Uses that are left. */
  number?: Numeric
  /** HTML. */
  content?: string
}

/** `no_login` 1: a stranger holds none, and is not sent to the login. */
export const fetchHeldCards = async (search: { list_rows: number; no_login?: 1 }) => {
  const tell = beforeArrivals('cards')
  const { data } = await app._getP<PageOf<HeldCard> | null>('card.card/myCard', search)
  const cards = listOf(data?.data)
  tell((kind) => cards.some(({ card_id: id }) => isMissing(id) || isSame(id, kind)))
  return cards
}
