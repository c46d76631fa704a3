import { now } from '@/common/dates'
import { isMissing, isSame, toNumber } from '@/common/values'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import { fetchAdvertLuck } from './api'
import type { OpenPage } from '@/platform/pages'
import type { Advert, AdvertParams, LayoutItem } from './layout'

const SHOWN = 'isShowAdvert'

/** Whether an opening advert is due; "ask" leaves it to the back end's dice. */
export const advertDecision = (
  params: AdvertParams,
  { hasUser, wasShown, moment }: { hasUser: boolean; wasShown: boolean; moment: number },
): 'show' | 'hide' | 'ask' => {
  const isOpen = isSame(params.open, 1)
  const status = !hasUser && isOpen ? '1' : String(params.status)
  const end = toNumber(params.overtime)
  const hasEnded = !isSame(params.type, 1) && isSame(params.pattern, 2) && end > 0 && moment > end
  if (hasEnded || !isOpen) return 'hide'
  if (status === '1') return wasShown ? 'hide' : 'show'
  if (status === '2') return 'show'
  return status === '3' && toNumber(params.rate) > 0 ? 'ask' : 'hide'
}

/** True when the advert is to open now; it then counts as shown. */
export const isAdvertDue = async (params: AdvertParams, hasUser = Boolean(store.state.userInfo?.user_id)) => {
  const decision = advertDecision(params, {
    hasUser,
    wasShown: isSame(storage.get(SHOWN), 1),
    moment: now(),
  })
  if (decision !== 'ask') return decision === 'show'
  return fetchAdvertLuck(params.rate ?? 0).catch(() => false)
}

export const markAdvertShown = () => storage.set(SHOWN, '1')

/**
 * The advert that a composed page opens with; its last block decides on it. Whatever has been closed elsewhere, the page
 * begins with its first one.
 */
export class OpeningAdvert {
  /** Which advert the home page would show next. */
  private indexBefore?: number

  /** `asVisitor`: false where visitors see it as often as everybody else. */
  constructor(private asVisitor = true) {}

  async open(items: LayoutItem[], page: OpenPage) {
    const { params: own, manydata } = items.at(-1) ?? {}
    const adverts = manydata as Advert[] | undefined
    // The switches stand on the block itself, or on its first advert.
    const params = isMissing(own?.open) ? adverts?.[0]?.params : own
    if (!params || !adverts?.length) return
    if (!(await isAdvertDue(params, this.asVisitor ? undefined : true)) || page.closed) return
    this.indexBefore ??= store.state.openAdvertIndex
    store.commit('setOpenAdvertIndex', 0)
    store.commit('showAdvert', true)
    markAdvertShown()
  }

  /** For the end of its page. */
  close() {
    store.commit('showAdvert', false)
    if (this.indexBefore !== undefined) store.commit('setOpenAdvertIndex', this.indexBefore)
  }
}
