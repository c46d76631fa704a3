/*
 * Sends a draw through the caller's submission, shows the card that came and then refreshes the
 * record of what the person holds.
 */
import type { Shown } from '@/common/matters'
import type { Point } from '@/common/place'
import type { Numeric } from '@/common/records'
import type { Submission } from '@/common/submission'
import { toNumber } from '@/common/values'
import { joinBlessing, type DrawnCard } from './api'

interface Draw {
  id: Numeric
  /** Shows what the person holds. */
  record: Shown
  point: Point
  wait: string | false
}

/** Draws one card; a draw may also bring none. */
export const drawCard = (
  drawing: Pick<Submission, 'send'>,
  { id, record, point, wait }: Draw,
  show: (card: DrawnCard) => void,
) =>
  drawing.send(() => joinBlessing(id, point), {
    wait,
    matter: { name: `cards of blessing ${id}`, guess: '福卡可能已经抽到', record },
    then: (card) => {
      // joinBlessing gives {} for an empty answer; its missing font_index counts as 0, so only the
      // refresh follows.
      if (toNumber(card.font_index)) show(card)
      return record.refresh(true)
    },
  })
