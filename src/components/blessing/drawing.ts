import type { Point } from '@/common/place'
import type { Submission } from '@/common/submission'
import { fetchBlessing, joinBlessing, type Blessing, type DrawnCard } from './api'
import { drawnSince } from './cards'

/** Draws one card. When the answer gets lost, the cards of the person tell which one it was. */
export const drawCard = (
  drawing: Pick<Submission, 'send'>,
  blessing: Blessing,
  point: Point,
  wait: string | false,
) => {
  const { blessing_id } = blessing
  return drawing.send<DrawnCard>(() => joinBlessing(blessing_id, point), {
    wait,
    ifLost: {
      about: `blessing/join ${blessing_id}`,
      guess: '福卡可能已经抽到',
      check: async () => drawnSince(blessing, await fetchBlessing(blessing_id)),
    },
  })
}
