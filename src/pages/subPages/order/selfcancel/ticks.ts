import { isMissing, isSame } from '@/common/values'
import type { CodeOrder, OwnCode } from './api'

const isUsed = ({ check_status: status }: OwnCode) => isSame(status, 1)

export const usedCodes = ({ code = [] }: CodeOrder) => code.filter(isUsed)

export const openCodes = ({ code = [] }: CodeOrder) =>
  code.filter((one) => !isUsed(one) && !isMissing(one.vercode_id))

export const openIds = (orders: CodeOrder[] = []) =>
  orders.flatMap(openCodes).map(({ vercode_id: id }) => String(id))

export const isAllTicked = (order: CodeOrder, ticked: string[]) =>
  openIds([order]).every((id) => ticked.includes(id))

export const toggleOne = (ticked: string[], id: string) =>
  ticked.includes(id) ? ticked.filter((one) => one !== id) : [...ticked, id]

/** All open codes of one order, or none of them; those of other orders stay. */
export const toggleOrder = (ticked: string[], order: CodeOrder) => {
  const ids = openIds([order])
  if (isAllTicked(order, ticked)) return ticked.filter((id) => !ids.includes(id))
  return [...ticked, ...ids.filter((id) => !ticked.includes(id))]
}
