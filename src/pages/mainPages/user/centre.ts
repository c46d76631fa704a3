import type { PageLink } from '@/config/pageTable'
import type { Numeric } from '@/common/records'
import { isOn, isRecord, isSame, listOf } from '@/common/values'
import type { Dealer, LevelCondition, MenuEntry } from './api'

/** In the operator's order; entries without a number come first. */
export const sortMenu = (menus: unknown): MenuEntry[] =>
  Object.entries(menus ?? {})
    .filter(([, entry]) => isRecord(entry))
    .map(([id, entry]) => ({ id, ...entry }))
    .sort((one, other) => (Number(one.sort) || 0) - (Number(other.sort) || 0))

export const hideDigits = (mobile: Numeric) => `${String(mobile).slice(0, 3)}***${String(mobile).slice(7)}`

const ORDER_LISTS: Record<string, PageLink> = {
  all_order: 'pages/mainPages/order/index?type=all',
  payment: 'pages/mainPages/order/index?type=payment',
  delivery: 'pages/mainPages/order/index?type=delivery',
  received: 'pages/mainPages/order/index?type=received',
  refund: 'pages/mainPages/order/refund/index',
}

export const orderRoute = (type = '', url = '') =>
  Object.hasOwn(ORDER_LISTS, type) ? ORDER_LISTS[type] : url

/** What is left to do for the distributor's next level. */
export const openConditions = ({ leave_last_info: next }: Dealer) =>
  listOf(next?.leave_where)
    .map((condition) => condition?.introduction)
    .filter((condition): condition is LevelCondition => isRecord(condition) && !isOn(condition.finish))

export const teamRoute = ({ is_move_protect: isProtected, team_diy: style = '' }: Dealer): PageLink =>
  `pages/subPages/dealer/team/team?lv=${isOn(isProtected) && isSame(style, 2) ? 1 : 0}&listStyle=${style}`
