import { doubts } from '@/common/doubts'
import type { LoadOptions } from '@/platform/routes'

/** "paid": by its kind of payment the order was paid as soon as it stood, and waits among the paid ones, if anywhere. */
type State = 'unpaid' | 'paid'

/** A table's or a store's cart stays the same one whatever is put into it. */
const nameOf = ({ isCart, cart_type: kind, matter_id, store_id, cart_indexes, goods_id }: LoadOptions) => {
  if (isCart !== '1') return `goods ${goods_id}`
  return kind ? `${kind} ${matter_id ?? store_id}` : `cart ${cart_indexes}`
}

const about = (query: LoadOptions, state: State) => `${state} order of ${nameOf(query)}`

/**
 * Orders that may stand although nobody knows what became of their payment. Every checkout for the same purchase knows
 * of them, also one that is opened anew.
 */
export const lostOrders = {
  find: (query: LoadOptions) =>
    (['paid', 'unpaid'] as const).find((state) => doubts.has(about(query, state))),
  note: (query: LoadOptions, state: State) => doubts.note(about(query, state)),
  forget(query: LoadOptions) {
    doubts.end(about(query, 'paid'))
    doubts.end(about(query, 'unpaid'))
  },
}
