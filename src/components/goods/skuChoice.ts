import type { Sku, SpecGroup } from './goods'
import { isMissing, isSame, isOff, toNumber } from '@/common/values'

/** Choosing one variant of a goods item, group by group. `chosen` holds an item's id for each group, or "". */

export const skuIdOf = (chosen: string[]) => chosen.join('_')

export const findSku = <Own extends Sku>(skus: Own[], id: unknown) =>
  skus.find((sku) => isSame(sku.spec_sku_id, id))

export const findChosenSku = <Own extends Sku>(skus: Own[], chosen: string[]) =>
  findSku(skus, skuIdOf(chosen))

/** Goods without groups come in one way, whatever its id: there is nothing to choose. */
export const onlySku = <Own>(groups: unknown[], skus: Own[]) =>
  !groups.length && skus.length === 1 ? skus[0] : undefined

const itemsOf = ({ spec_item_list: items }: SpecGroup) =>
  items?.length ? items.map(({ signid }) => String(signid)) : ['']

/** The first of each group, or else the first that are sold together: `find` gives the variant of a choice. */
export const firstChoice = (groups: SpecGroup[], find: (chosen: string[]) => unknown) => {
  const choices = groups.reduce<string[][]>(
    (begun, group) => begun.flatMap((chosen) => itemsOf(group).map((item) => [...chosen, item])),
    [[]],
  )
  return choices.find(find) ?? choices[0]
}

export const noChoice = (groups: SpecGroup[]) => groups.map(() => '')

export const isComplete = (groups: SpecGroup[], chosen: string[]) =>
  groups.every((_, index) => Boolean(chosen[index]))

/** The variant takes no part in the activity. If the back end doesn't say so, it does. */
export const isLeftOut = (sku: Sku) => isOff(sku, 'is_use')

/** Where the stock isn't told, the back end checks the order. */
export const isSoldOut = (stock: unknown) => !isMissing(stock) && toNumber(stock) <= 0

/** How many a group can buy of it. Some records know but one stock. */
export const groupStockOf = ({ groups_stock, stock_num }: Sku) =>
  isMissing(groups_stock) ? stock_num : groups_stock

/** With this item the choice would name a variant that takes no part in the activity. */
export const isOutside = (skus: Sku[], chosen: string[], group: number, item: string) => {
  const sku = findChosenSku(
    skus,
    chosen.map((id, index) => (index === group ? item : id)),
  )
  return Boolean(sku && isLeftOut(sku))
}

/** In an activity a second tap takes the choice back. */
export const choose = (chosen: string[], group: number, item: string, canTakeBack: boolean) =>
  chosen.map((id, index) => {
    if (index !== group) return id
    return canTakeBack && id === item ? '' : item
  })

export const chosenTitles = (groups: SpecGroup[], chosen: string[], joint = ' · ') =>
  groups
    .flatMap((group, index) =>
      (group.spec_item_list ?? []).filter((item) => isSame(item.signid, chosen[index])),
    )
    .map((item) => item.spec_title)
    .join(joint)
