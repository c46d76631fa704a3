import type { PageLink } from '@/config/pageTable'
import { isSame } from '@/common/values'
import { pageLink } from '@/platform/routes'
import type { ApplicationState } from '../api'

export const [WAITING, APPROVED, REJECTED] = [10, 20, 30] as const
export const [MUST_BUY, MUST_JOIN] = [3, 4] as const

/** Where somebody goes on who has nothing to fill in; empty for everybody else. */
export const wayOn = (state: ApplicationState, isMember: boolean): PageLink | '' => {
  const { apply_status: status, user_diy: home } = state
  if (isSame(status, MUST_BUY)) return 'pages/subPages/dealer/index/subgoods'
  if (isSame(status, MUST_JOIN))
    return pageLink('pages/subPages/member/memberpay/memberpay', { dealer: 1, card_type: isMember ? 1 : 2 })
  if (!isSame(status, APPROVED)) return ''
  // The number 1 means something else.
  return home === '1' ? 'pages/mainPages/user/index' : 'pages/subPages/dealer/index/index'
}

/** An application has arrived: another one would be paid again. */
export const hasApplied = ({ apply_status: status }: ApplicationState) =>
  isSame(status, WAITING) || isSame(status, APPROVED)
