import { isSame } from '@/common/values'
import { fetchOrder } from '@/components/order/api'
import { isDone, isPickUp } from '../codeDisplay'
import { fetchDesk, type Desk, type DeskQuery } from './api'
import { isParking } from './desk'

/** What a try without an answer has done after all. */
export interface Redeemed {
  text: string
  /** The same code is used again, for the way out. */
  isCar: boolean
}

/** A car leaves by the same code: only its new state tells that it has come in. */
const findCar = async (query: DeskQuery, { order }: Desk): Promise<Redeemed | undefined> => {
  const now = await fetchDesk(query, () => {})
  const isMoved = now !== 'elsewhere' && !isSame(now.order?.status, order?.status)
  return isMoved ? { text: `车辆 ${order?.number ?? ''} 登记成功`, isCar: true } : undefined
}

export const findRedeemed = async (
  query: DeskQuery,
  desk: Desk,
  ids: string[],
): Promise<Redeemed | undefined> => {
  if (isParking(desk.order)) return findCar(query, desk)
  const order = await fetchOrder(desk.order_id ?? query.order_id)
  const codes = (desk.vercode ?? []).filter(({ vercode_id: id }) => ids.includes(String(id)))
  const isUsed = ({ vercode_id: id }: (typeof codes)[number]) =>
    Boolean(order.vercode?.some((one) => isSame(one.vercode_id, id) && isSame(one.check_status, 1)))
  if (!(isPickUp(order) ? isDone(order, undefined) : codes.every(isUsed))) return undefined
  const kind = isPickUp(order) ? '自提' : '核销'
  return { text: `${kind}码 ${codes.map(({ code }) => code).join('、')} ${kind}成功`, isCar: false }
}
