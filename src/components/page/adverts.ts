import { now } from '@/common/dates'
import { isSame, toNumber } from '@/common/values'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import { fetchAdvertLuck } from './api'
import type { AdvertParams } from './layout'

const SHOWN = 'isShowAdvert'

/** Whether an opening advert is due; "ask" leaves it to the back end's dice. */
export const advertDecision = (
  params: AdvertParams,
  { hasUser, wasShown, moment }: { hasUser: boolean; wasShown: boolean; moment: number },
): 'show' | 'hide' | 'ask' => {
  const isOpen = isSame(params.open, 1)
  const status = !hasUser && isOpen ? '1' : String(params.status)
  const hasEnded = !isSame(params.type, 1) && isSame(params.pattern, 2) && moment > toNumber(params.overtime)
  if (hasEnded || !isOpen) return 'hide'
  if (status === '1') return wasShown ? 'hide' : 'show'
  if (status === '2') return 'show'
  return status === '3' && toNumber(params.rate) > 0 ? 'ask' : 'hide'
}

/** True when the advert is to open now; it then counts as shown. */
export const isAdvertDue = async (params: AdvertParams) => {
  const decision = advertDecision(params, {
    hasUser: Boolean(store.state.userInfo?.user_id),
    wasShown: isSame(storage.get(SHOWN), 1),
    moment: now(),
  })
  if (decision !== 'ask') return decision === 'show'
  return fetchAdvertLuck(params.rate ?? 0).catch(() => false)
}

export const markAdvertShown = () => storage.set(SHOWN, '1')
