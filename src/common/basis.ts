import { layers, showModal, showToast, withdrawNotices } from '@/platform/dialogs'
import type { OpenPage } from '@/platform/pages'
import { tellNotSent } from './asker'
import { sameLogin } from './askLogin'
import { tellIfLost } from './lostConnection'
import type { Shown } from './matters'
import { showError } from './messages'
import { plainText } from './values'

/**
 * What people decide by, such as a price. Where their request doesn't carry it, the back end can't refuse when it has
 * changed: so it is read again right before, and the request leaves only if it is still what the person saw when he
 * tapped.
 */
export interface Basis {
  /** Shows it on the page, too. */
  record: Shown
  /**
   * What counts of it, as it stands on the page. Only what stays so until somebody changes it: ids, amounts, counts, days,
   * states, offered actions, addresses, and names that people have typed. The back end may word its sentences anew each
   * time ("仅剩28张"), and nobody could go on.
   */
  facts: () => unknown
  /** After the reading: another reason not to send the request, as text for the person. */
  raiseObjection?: () => string
  question?: undefined
}

/** For `submission()` alone: the payment sheet takes no `question`. */
export interface AskingBasis extends Omit<Basis, 'question'> {
  /**
   * After the reading: what the person still has to be asked, such as whether he still wants it where only a sentence tells the
   * price. What he has confirmed isn't asked again, so it never quotes that sentence.
   */
  question?: () => string
}

export const CHANGED = '内容有变化，请核对后再提交'

/** Two of them are equal if the facts are, however the back end has written their numbers. */
export const textOf = (facts: unknown) =>
  JSON.stringify([facts], (_, value: unknown) =>
    typeof value === 'object' && value ? value : plainText(value),
  )

/** The request layer may have told a refusal as well: people then see one dialog, not two. */
export const tellUnread = ({ refusal }: Pick<Shown, 'refusal'>) => {
  if (refusal) showError(refusal)
  else if (!layers.modals.length) tellIfLost(undefined)
}

/** True if a new answer came. Whoever has left the `page` isn't told of a refusal. */
export const isReadNow = async (record: Shown, page?: OpenPage) => {
  const now = Date.now()
  await record.refresh(true)
  if (record.refusal && page && !page.isTop()) withdrawNotices(record.refusal)
  return record.askedAt >= now
}

/** How the reading before a request has ended; `calledOff`: the person has gone back while he waited. */
type Reading = 'read' | 'unread' | 'calledOff'

/** A tap, with what the person saw when he made it. */
export class Decision {
  private readonly seen: string

  constructor(
    private readonly basis: AskingBasis,
    private readonly page?: OpenPage,
    private readonly confirmed = '',
  ) {
    this.seen = textOf(basis.facts())
  }

  /** Whether it still is so; if not, the person has been told. Going back calls off the reading, and the tap. */
  async stands() {
    const { basis, page } = this
    const isWaiting = Boolean(page?.isTop())
    const isStillHe = sameLogin()
    const releases: (() => unknown)[] = []
    const departure = new Promise<Reading>((resolve) => {
      if (!isWaiting) return
      releases.push(page!.addOverlay({ close: () => resolve('calledOff') }))
      releases.push(page!.listen(null, [{ unload: () => resolve('unread') }]))
    })
    const answer = isReadNow(basis.record, page).then((isRead): Reading => (isRead ? 'read' : 'unread'))
    const reading = await Promise.race([answer, departure])
    releases.forEach((release) => release())
    if (!isStillHe()) return false
    const hasGone = Boolean(page && !page.isTop())
    const isStill = reading === 'read' && !(isWaiting && hasGone) && textOf(basis.facts()) === this.seen
    const objection = isStill && basis.raiseObjection?.()
    if (isStill && !objection) return this.isWanted()
    if (reading === 'calledOff') showToast('已取消，没有提交')
    else if (!hasGone && reading === 'read') showError(objection || CHANGED)
    else if (!hasGone) tellUnread(basis.record)
    else tellNotSent(page)
    return false
  }

  private async isWanted(): Promise<boolean> {
    const { basis, page } = this
    const question = basis.question?.()
    if (!question || question === this.confirmed) return true
    // Whoever has gone on while his photos uploaded answers on another page.
    const wasThere = page?.isTop()
    const { confirm } = await showModal({ title: '友情提示', content: question })
    // He may have thought about it for a while.
    return confirm && page?.isTop() === wasThere && new Decision(basis, page, question).stands()
  }
}
