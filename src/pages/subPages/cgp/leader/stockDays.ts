import { isSame } from '@/common/values'
import type { StockDay, StockedGoods } from './api'
import { tickRows, type Ticks } from './ticks'

const ARRIVED = 2
const STATES: Record<string, string> = { 1: '未备货', 3: '已确认' }

export interface MarkedDay {
  day: StockDay
  ticks: Ticks<StockedGoods>
  /** Nothing is left to confirm. */
  isComplete: boolean
}

export const canConfirm = ({ status }: StockedGoods) => isSame(status, ARRIVED)

export const stateOf = ({ status }: StockedGoods) => STATES[String(status)] ?? ''

export const markDays = (days: StockDay[]): MarkedDay[] =>
  days.map((day) => {
    const goods = day.goods_lists ?? []
    return {
      day,
      ticks: tickRows(goods, ({ goods_id }) => goods_id),
      isComplete: !goods.some(({ reg_yes }) => isSame(reg_yes, 2)),
    }
  })
