import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import type { StockDay, StockedGoods } from './api'
import { tickRows, type Ticks } from './ticks'

const ARRIVED = 2
const CONFIRMED = 3
const STATES: Record<string, string> = { 1: '未备货', [CONFIRMED]: '已确认' }

export interface MarkedDay {
  day: StockDay
  ticks: Ticks<StockedGoods>
  /** Nothing is left to confirm. */
  isComplete: boolean
}

export const canConfirm = ({ status }: StockedGoods) => isSame(status, ARRIVED)

export const stateOf = ({ status }: StockedGoods) => STATES[String(status)] ?? ''

/** The day once these goods have been confirmed. */
export const withArrived = ({ goods_lists, ...day }: StockDay, ids: Numeric[]): StockDay => ({
  ...day,
  goods_lists: goods_lists?.map((goods) => {
    const isMeant = canConfirm(goods) && ids.some((id) => isSame(id, goods.goods_id))
    return isMeant ? { ...goods, status: CONFIRMED, reg_yes: 1 } : goods
  }),
})

/** How many of each the leader is about to confirm. */
export const arrivedCounts = ({ goods_lists = [] }: StockDay, ids: Numeric[]) =>
  goods_lists
    .filter((goods) => canConfirm(goods) && ids.some((id) => isSame(id, goods.goods_id)))
    .map(({ goods_id, total_num }) => `${goods_id}: ${toNumber(total_num)}`)
    .sort()

/** What was ticked `before` stays so, as far as it can still be confirmed. */
export const markDays = (days: StockDay[], before: MarkedDay[] = []): MarkedDay[] =>
  days.map((day) => {
    const goods = day.goods_lists ?? []
    const ticks = tickRows(goods, ({ goods_id }) => goods_id)
    const old = before.find(({ day: { stockTime } }) => stockTime === day.stockTime)
    ticks.restore(old?.ticks.ids ?? [], canConfirm)
    return {
      day,
      ticks,
      isComplete: !goods.some(({ reg_yes }) => isSame(reg_yes, 2)),
    }
  })
