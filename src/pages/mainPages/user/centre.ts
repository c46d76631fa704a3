import type { PageLink } from '@/config/pageTable'
import type { MenuEntry, Numeric, ServerLink } from '@/common/records'
import { isRecord } from '@/common/values'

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

export const orderRoute = (type = '', url: ServerLink | string = '') =>
  Object.hasOwn(ORDER_LISTS, type) ? ORDER_LISTS[type] : url
