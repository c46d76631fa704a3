import type { Numeric } from '../records'
import type { Awaited } from './openTries'

/** A record that a page shows and can read again. */
export interface Shown {
  /** When its content was asked for. */
  readonly askedAt: number
  /** Why the back end refused to give it last time; the person has been told. */
  readonly refusal?: string
  /** Never rejects. `isQuiet`: nobody has tapped for it, so nobody is told when it doesn't come. */
  refresh(isQuiet?: boolean): Promise<unknown>
}

/** What people pay for first, and have later. */
export interface Arrival extends Pick<Awaited, 'list' | 'id'> {
  from?: () => Awaited['from']
  /** Reads the list, where the matter has no `record` that shows it. Never rejects. */
  read?: () => Promise<unknown>
}

/**
 * What a tap changes, if it costs something or can be done only once. Pages hand it over with what they send
 * (`submission()`, `OrderPayPopups`). After a lost answer every page knows that it may have been done, also when the
 * app has been restarted.
 */
export interface Matter {
  /** Such as "order 12". All pages that change the same thing use the same name, so it holds nothing that was typed. */
  name: string
  /**
   * The ids of what a purchase is for: another purchase of any of them may be the same one, sent again. Of what somebody has
   * written, its words: on a page that he opens later, others are another matter.
   */
  goods?: string[]
  /** What people read when no answer comes: "订单可能已经取消". */
  guess: string
  /** Shows what has come of it. */
  record?: Shown
  /** Whether the record says that it has been done; nothing where it doesn't tell. */
  isOver?: () => boolean | undefined
  /** It was paid, and nothing has come of it: the money goes back. */
  isUndone?: () => boolean
  /** For whoever can't pay for it any more because it is over: what has become of it. */
  whyOver?: () => string
  /** For a form whose record has just been read: shows what is stored now, and gives whether that is what was typed. */
  confirmSave?: () => boolean
  /** It takes money or points: after a lost answer it is sent again only if the person says so. */
  isCostly?: boolean
  /** People may well want it twice, such as goods: after a day nobody is asked about a lost answer any more. */
  isRepeatable?: boolean
  /** It calls off what somebody may be paying for at the moment, and waits until that is clear. */
  isCancelling?: boolean
  /** The order that a purchase creates: other pages offer to pay it, too. */
  makes?: (order: Numeric) => Matter
  /** Until it has come, the payment is remembered, and whoever pays for the same again is asked once. */
  arrival?: Arrival
  /**
   * What is bought with it and has an `arrival`, by the name that it has where it is sold alone; that is one of the `goods`,
   * too.
   */
  along?: Matter
  /** Opens the page where the result would stand. */
  look?: () => unknown
  /** Where a payment provider has taken the money, `look` doesn't show it: it stands in his own bills alone. */
  isBilledOutside?: boolean
  /**
   * Has the back end ask the payment provider whether the money has come; never rejects. `order`: what the try before
   * was to pay, where that is known.
   */
  check?: (order?: Numeric) => Promise<unknown>
}
