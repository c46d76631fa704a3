import type { State } from '@/common/records'
import { isSame } from '@/common/values'

/**
 * What kinds of orders there are: the number that the back end gives each as its `order_type`, and the word by which merchants
 * see it in their lists. A new kind is a row; what makes its goods cheaper, `components/purchase/sales.ts` tells.
 */
const TYPES = {
  ordinary: { type: 1, mark: '' },
  group: { type: 2, mark: '拼团' },
  flashSale: { type: 3, mark: '秒杀' },
  cardKeys: { type: 4, mark: '卡密' },
  bargain: { type: 5, mark: '砍价' },
  prize: { type: 6, mark: '' },
  freeBill: { type: 7, mark: '' },
  /** Of a car: the write-off desk sees to it that it is paid. */
  paidAtDesk: { type: 10, mark: '' },
} as const

export type OrderType = keyof typeof TYPES

export type TypeNumber = State<(typeof TYPES)[OrderType]['type']>

interface TypedOrder {
  order_type?: TypeNumber
}

export const isOfType = (order: TypedOrder, type: OrderType) => isSame(order.order_type, TYPES[type].type)

/** Nothing for one that is newer than this app. */
const typeOf = (order: TypedOrder) =>
  (Object.keys(TYPES) as OrderType[]).find((type) => isOfType(order, type))

export const markOf = (order: TypedOrder) => {
  const type = typeOf(order)
  return type ? TYPES[type].mark : ''
}

/** What a purchase is for. A type that is newer than this app keeps its number, and goes out as it came. */
export type PurchaseType = OrderType | `${number}`

export const readType = (query: { order_type?: string }) =>
  typeOf(query) ?? ((query.order_type || undefined) as `${number}` | undefined)

export const writeType = (type: PurchaseType | undefined) =>
  type && type in TYPES ? String(TYPES[type as OrderType].type) : type
