import type { Numeric } from '@/common/records'

/** Shops, their goods, variants of these, or member cards. */
interface Listed {
  id?: Numeric
  goods_id?: Numeric
  goods_sku_id?: Numeric
  spec_sku_id?: Numeric
  card_id?: Numeric
  goods_list?: Listed[]
  sku?: Listed[] | Listed
}

const nameOf = ({ id, goods_id, goods_sku_id, spec_sku_id, card_id }: Listed) =>
  [id, goods_id, goods_sku_id, spec_sku_id, card_id].join(' ')

/**
 * The back end may list the same rows in another order each time. They stay where they stood before, and new ones follow:
 * nothing moves away under a finger, and the order that somebody is paying for is still the same one.
 */
export const inSameOrder = <Row extends Listed>(now: Row[] = [], before: Row[] = []): Row[] => {
  const places = new Map(before.map((row, place) => [nameOf(row), place]))
  const placeOf = (row: Row) => places.get(nameOf(row)) ?? before.length
  return [...now]
    .sort((one, other) => placeOf(one) - placeOf(other))
    .map((row) => {
      const { goods_list, sku } = before[placeOf(row)] ?? {}
      return {
        ...row,
        ...(row.goods_list && { goods_list: inSameOrder(row.goods_list, goods_list) }),
        ...(Array.isArray(row.sku) && Array.isArray(sku) && { sku: inSameOrder(row.sku, sku) }),
      }
    })
}
