import type { Sku, SpecGroup } from '@/components/goods/goods'
import type { Numeric, Switch } from '@/common/records'
import { isMissing, isOn, isRecord, listOf, readJson, settleNulls, toNumber } from '@/common/values'
import { chosenTitles, firstChoice, onlySku } from '@/components/goods/skuChoice'

/** Something on a table's menu. */
export interface Dish {
  goods_id: Numeric
  /** The chapter of the menu. */
  category_id: Numeric
  goods_name: string
  selling_point?: string
  goods_price?: Numeric
  images_path?: string
  is_many_sku?: Switch
  /** A tree, or JSON of it, or JSON of that. */
  skuData?: unknown
  specs?: SpecGroup[]
  /** Known once its sheet is open, like the chosen value of each group. */
  sku?: Partial<Sku>[]
  choices?: string[]
  /** The most pieces in one order; nothing or 0 for no limit. */
  limit_num?: Numeric
  goods_sku_id?: Numeric
  props_id?: Numeric
  props?: unknown
  transport_type?: Numeric
}

const decode = (value: unknown) => (typeof value === 'string' ? readJson(value, value) : value)

/** The groups of a dish's specifications; the place of a value stands for it. */
export const readSpecs = (skuData: unknown): SpecGroup[] => {
  const tree = settleNulls(decode(decode(skuData)))
  return listOf(isRecord(tree) ? (tree.spec as SpecGroup[]) : []).map((spec) => ({
    ...spec,
    spec_item_list: listOf(spec.spec_item_list).map((value, signid) => ({ ...value, signid })),
  }))
}

export const hasSpecs = ({ is_many_sku: isMany, specs = [] }: Dish) => isOn(isMany) || specs.length > 0

/** Titles such as "大份" recur from dish to dish: only the dish's own list counts. */
export const chosenSku = (dish: Dish) => {
  if (!hasSpecs(dish)) return undefined
  const { specs = [], choices = [], sku = [] } = dish
  const chosen = chosenTitles(specs, choices, '+')
  return onlySku(specs, sku) ?? sku.find(({ title = '' }) => title === chosen)
}

/** The dish as its sheet begins with it. */
export const withSkus = (dish: Dish, sku: Partial<Sku>[]): Dish => ({
  ...dish,
  sku,
  choices: firstChoice(dish.specs ?? [], (choices) => chosenSku({ ...dish, sku, choices })),
})

const firstGiven = (...ids: (Numeric | undefined)[]) => ids.find((id) => !isMissing(id)) ?? ''

/** By this alone the kitchen knows the dish; empty while it can't be ordered. */
export const skuIdOf = (dish: Dish) => {
  const sku = chosenSku(dish)
  if (hasSpecs(dish) && !sku) return ''
  return firstGiven(sku?.goods_sku_id, dish.props_id, dish.goods_sku_id)
}

export const priceOf = (dish: Dish) => firstGiven(chosenSku(dish)?.goods_price, dish.goods_price)

/** Infinite without a limit. */
export const limitOf = ({ limit_num: limit }: Pick<Dish, 'limit_num'>) => toNumber(limit) || Infinity
