import { isMissing } from '@/common/values'
import { isUsable } from '@/components/order/parts'
import type { CodeOrder } from './api'

/** Used, or on their way back. */
export const doneCodes = ({ code = [] }: CodeOrder) => code.filter((one) => !isUsable(one))

export const usableCodes = ({ code = [] }: CodeOrder) =>
  code.filter((one) => isUsable(one) && !isMissing(one.vercode_id))

export const usableIds = (orders: CodeOrder[] = []) =>
  orders.flatMap(usableCodes).map(({ vercode_id: id }) => String(id))

export const isAllTicked = (order: CodeOrder, ticked: string[]) =>
  usableIds([order]).every((id) => ticked.includes(id))

export const toggleOne = (ticked: string[], id: string) =>
  ticked.includes(id) ? ticked.filter((one) => one !== id) : [...ticked, id]

/** All open codes of one order, or none of them; those of other orders stay. */
export const toggleOrder = (ticked: string[], order: CodeOrder) => {
  const ids = usableIds([order])
  if (isAllTicked(order, ticked)) return ticked.filter((id) => !ids.includes(id))
  return [...ticked, ...ids.filter((id) => !ticked.includes(id))]
}
