import type { LevelDetail } from '../api'

/** What a level brings for each level of the team, as far as it brings something. */
export const commissionRows = (detail: LevelDetail) => {
  const isShare = ['', '10'].includes(String(detail.dealer_money_type ?? ''))
  const { leave_commission_1: first, leave_commission_2: second, leave_commission_3: third } = detail
  return [first, second, third].flatMap((value, place) => {
    const label = `${'一二三'[place]}级佣金${isShare ? '比例' : ''}`
    return value ? { label, value: `${value}${isShare ? '%' : '元'}` } : []
  })
}
