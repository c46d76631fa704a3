import type { LevelCondition, LevelWays, Numeric, Switch } from '@/common/records'
import { isOn, isRecord, isSame, listOf } from '@/common/values'
import { pageLink } from '@/platform/routes'

export const conditionsOf = (ways?: LevelWays) =>
  listOf(ways)
    .map((way) => way?.introduction)
    .filter((condition): condition is LevelCondition => isRecord(condition))

/** What is left to do. */
export const unmetConditions = (ways?: LevelWays) => conditionsOf(ways).filter(({ finish }) => !isOn(finish))

interface TeamOwner {
  /** Whoever is bound stays: the list of customers is closed. */
  is_move_protect?: Switch
  /** "1" by levels, "2" customers and sellers. */
  team_diy?: Numeric
}

export const teamRoute = ({ is_move_protect: isProtected, team_diy: listStyle }: TeamOwner) =>
  pageLink('pages/subPages/dealer/team/team', {
    lv: isOn(isProtected) && isSame(listStyle, 2) ? 1 : 0,
    listStyle,
  })
