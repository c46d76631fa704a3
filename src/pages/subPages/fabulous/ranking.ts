import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import type { Entrant } from './api'

/** Who has the most likes: three on the podium, the others in a table below. */
export class Ranking {
  podium: Entrant[] = []
  others: Entrant[] = []
  /** The viewer's place, counted from 1; it stays when he is missing from a later answer. */
  own = 0

  read(entrants: Entrant[] = [], viewer: Numeric) {
    const place = entrants.map(({ user_id }) => isSame(user_id, viewer)).lastIndexOf(true)
    if (place >= 0) this.own = place + 1
    this.podium = entrants.slice(0, 3)
    this.others = entrants.slice(3)
  }
}
