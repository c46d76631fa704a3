import { layers, showModal, showToast, withdrawNotices } from '@/platform/dialogs'
import { topPage, type OpenPage } from '@/platform/pages'
import { sameLogin } from './askLogin'
import { tellIfLost } from './lostConnection'
import type { Shown } from './matters'
import { showError } from './messages'
import { plainText } from './values'

/**
 * What people decide by, where their request doesn't carry it: the back end could not refuse what has changed since.
 * It is read again right before the request, which leaves only if the facts stand as they stood at the tap.
 */
export interface Basis {
  /** The page shows it as it is now. */
  record: Shown
  /** The few of its facts that count, as they stand on the page. */
  facts: () => unknown
  /** Once it has been read: why the request should not leave all the same. */
  raiseObjection?: () => string
  /** Once it has been read: what the page could not tell, for the person to decide now. */
  question?: () => string
}

export const CHANGED = '内容有变化，请核对后再提交'
/** For whoever has gone on meanwhile. */
const NOT_SENT = '刚才提交的内容没有发出，请核对后再提交'

/** To be compared with another time's, however the back end has written them. */
export const textOf = (facts: unknown) =>
  JSON.stringify([facts], (_, value: unknown) =>
    typeof value === 'object' && value ? value : plainText(value),
  )

/** For a record that did not come. The request layer may have told the same: that counts as one. */
export const tellUnread = ({ refusal }: Shown) => {
  if (refusal) showError(refusal)
  else if (!layers.modals.length) tellIfLost(undefined)
}

/**
 * Reads it: true when what stands there now was asked for now. Whoever has left its `page` isn't told why it was
 * refused.
 */
export const isReadNow = async (record: Shown, page?: OpenPage) => {
  const now = Date.now()
  await record.refresh(true)
  if (record.refusal && page && !page.isTop()) withdrawNotices(record.refusal)
  return record.askedAt >= now
}

/** What somebody has decided on `page` with a tap. */
export class Decision {
  private readonly seen: string

  constructor(
    private readonly basis: Basis,
    private readonly page?: OpenPage,
  ) {
    this.seen = textOf(basis.facts())
  }

  /** Whether he would still decide so; if not, he hears why. While it is read, the way back calls it off. */
  async stands() {
    const { basis, page } = this
    const isWaiting = Boolean(page?.isTop())
    const isStillHe = sameLogin()
    const releases: (() => unknown)[] = []
    const calledOff = new Promise<null | false>((resolve) => {
      if (!isWaiting) return
      releases.push(page!.addOverlay({ close: () => resolve(null) }))
      releases.push(page!.listen(null, [{ unload: () => resolve(false) }]))
    })
    const isRead = await Promise.race([isReadNow(basis.record, page), calledOff])
    releases.forEach((release) => release())
    if (!isStillHe()) return false
    const hasGone = Boolean(page && !page.isTop())
    const isStill = isRead && !(isWaiting && hasGone) && textOf(basis.facts()) === this.seen
    const objection = isStill && basis.raiseObjection?.()
    if (isStill && !objection) return this.isWanted()
    if (isRead === null) showToast('已取消，没有提交')
    else if (!hasGone && isRead) showError(objection || CHANGED)
    else if (!hasGone) tellUnread(basis.record)
    // Whoever has to log in first comes back to it.
    else if (topPage()?.held !== page) showError(NOT_SENT)
    return false
  }

  private async isWanted(): Promise<boolean> {
    const { basis, page } = this
    const question = basis.question?.()
    if (!question) return true
    const { confirm } = await showModal({ title: '友情提示', content: question })
    // He may have thought about it for long.
    return confirm && (!page || page.isTop()) && new Decision(basis, page).stands()
  }
}
