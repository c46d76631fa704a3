import type { Numeric } from '@/common/records'
import { isOn, isSame, toNumber } from '@/common/values'
import type { Distributor } from '@/components/dealer/api'
import type { TeamLevels } from './api'

export interface TeamItem {
  title: string
  lv: Numeric
  total_num: Numeric
}

type Words = Record<string, string | undefined>

const LEVELS = [
  { lv: '0', title: '全部团队', name: 'lv_team', id: 'total_num' },
  { lv: '1', title: '一级团队', name: 'lv_one', id: 'first_num' },
  { lv: '2', title: '二级团队', name: 'lv_two', id: 'second_num' },
  { lv: '3', title: '三级团队', name: 'lv_three', id: 'third_num' },
] as const

/** Those at the places up to `lv`; none when that is no number. */
const upTo = <Item>(items: Item[], lv?: Numeric) => items.slice(0, Math.max(0, Number(lv) + 1 || 0))

/** When customers can't be moved to another distributor (`is_move_protect`), style 2 doesn't show them. */
const hidesCustomers = (style: unknown, isProtected: unknown) => isOn(isProtected) && isSame(style, 2)

/** The team in figures, as the distributor's home shows it. */
export const teamItems = (dealer: Distributor, levels: TeamLevels, words: Words): TeamItem[] => {
  if (isSame(dealer.team_diy, 1)) {
    const items = LEVELS.map(({ lv, title, name, id }) => ({
      lv,
      title: words[name] || title,
      total_num: dealer[id] ?? 0,
    }))
    return upTo(items, levels.lv)
  }
  const items = [
    { title: '客户', lv: 0, total_num: levels.user_count ?? 0 },
    { title: '销售', lv: 1, total_num: levels.dealer_count ?? 0 },
  ]
  return upTo(hidesCustomers(dealer.team_diy, levels.is_move_protect) ? items.slice(1) : items, levels.lv)
}

/** The tabs over the members. Unlike in `teamItems`, `lv` counts the hidden one, too. */
export const teamTabs = (style: string, levels: TeamLevels, words: Words) => {
  if (style === '1') {
    const tabs = LEVELS.map(({ lv, title, name }) => ({ id: toNumber(lv), title: words[name] || title }))
    return upTo(tabs, levels.lv)
  }
  const tabs = [
    { id: 0, title: `客户(${levels.user_count ?? 0})` },
    { id: 1, title: `销售(${levels.dealer_count ?? 0})` },
  ]
  const shown = upTo(tabs, levels.lv)
  return hidesCustomers(style, levels.is_move_protect) ? shown.filter(({ id }) => id) : shown
}
