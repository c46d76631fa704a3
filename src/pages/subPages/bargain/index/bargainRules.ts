import type { Numeric } from '@/common/records'
import { activityId, isMissing, isOn, isSame } from '@/common/values'
import type { PurchaseTerms } from '@/components/purchase/goodsCheckout'
import type { Bargain, BargainKeys } from '../api'

export const isOwn = ({ recommend }: Bargain) => isSame(recommend, 2)
export const isOver = ({ status }: Bargain) => isSame(status, 3) || isSame(status, 4)

export type BargainButton = 'invite' | 'buy' | 'start' | 'helped' | 'help' | 'lowest'

/** What can be done about a bargain, by its owner or by somebody else. */
export const bargainButtons = (bargain: Bargain): BargainButton[] => {
  const [isRunning, isLowest] = ([1, 2] as const).map((status) => isSame(bargain.status, status))
  const shown: [BargainButton, boolean][] = isOwn(bargain)
    ? [
        ['invite', isRunning],
        ['buy', (isLowest && !isSame(bargain.is_buy, 20)) || (isRunning && isSame(bargain.buy_setting, 2))],
      ]
    : [
        ['start', isOn(bargain.is_use_bargain)],
        ['helped', isSame(bargain.is_help, 1)],
        ['help', isRunning && isSame(bargain.is_help, 2)],
        ['lowest', isLowest],
      ]
  return shown.filter(([, isShown]) => isShown).map(([button]) => button)
}

/** Under the goods: the way to another bargain. */
export const restartText = (bargain: Bargain) => {
  if (isOwn(bargain) && isOver(bargain)) return '重新发起砍价'
  return isOn(bargain.me_to) || isOver(bargain) ? '我也要砍价' : ''
}

/** What the owner has brought it down to. */
export const reachedPrice = ({ is_buy, pay_price, buy_price }: Bargain): Numeric | undefined =>
  isSame(is_buy, 20) ? pay_price : buy_price

/** The checkout sells the variant that was bargained for, and no other package beside it. */
export const bargainTerms = (bargain: Bargain, { goods_id, goods_sku_id }: BargainKeys): PurchaseTerms => {
  // After a visit another bargain may show than the one that the page was opened for.
  const isAnother = !isMissing(goods_id) && !isSame(goods_id, bargain.goods_id)
  return {
    orderType: 'bargain',
    skuId: bargain.spec_sku_id || (!isAnother && goods_sku_id) || '',
    groupId: bargain.group_id,
    packages: undefined,
    isTiered: false,
  }
}

/** What a look at goods or at a shop has earned: "1.50|41". */
export const readVisit = (stored?: string) => {
  const [money = '', group = ''] = (stored ?? '').split('|')
  return { money, group_id: activityId(group) }
}

/** After a visit that has earned something, the page shows the bargain that it counts for. */
export const askedKeys = ({ group_id, ...goods }: BargainKeys, visited: string): BargainKeys => {
  const id = visited || group_id
  return id ? { group_id: id } : goods
}
