import type { Numeric } from '../records'

/** What shows how something stands. */
export interface Shown {
  /** When its content was asked for. */
  readonly askedAt: number
  /** Why the back end has not given it at the last try; it has told the person. */
  readonly refusal?: string
  /** Never rejects. `isQuiet`: nobody has asked for it, and nobody is told that it didn't come. */
  refresh(isQuiet?: boolean): Promise<unknown>
}

/**
 * What a tap changes, when it costs something or can be done only once. A page hands it over with what it sends
 * (`Submission`, `OrderPayPopups`); whatever is still open of it is known on every page, and after a restart.
 */
export interface Matter {
  /** Without what was typed: "order 12", "balance of merchant 5". Every page that changes it writes the same. */
  name: string
  /** Of a purchase, their ids: another one with any of them is about the same. */
  goods?: string[]
  /** What may have been done if no answer comes: "订单可能已经取消". */
  guess: string
  /** Where people see what has come of it. */
  record?: Shown
  /** As the record stands now, the tapped button is gone for good; nothing where it has holes. */
  isOver?: () => boolean | undefined
  /** For a form, once its record has been read: takes over what stands there, and tells whether that was typed. */
  confirmSave?: () => boolean
  /** Money or points: nobody gives them twice without being asked. */
  isCostly?: boolean
  /** Goods and cards: whoever pays for them once more may well want more of them. */
  isRepeatable?: boolean
  /** It would take back what is being paid for, and waits until that is clear. */
  isCancelling?: boolean
  /** The order that comes of a purchase, which other pages offer to pay as well. */
  makes?: (order: Numeric) => Matter
  /** Leads to where it would stand. */
  look?: () => unknown
  /** Has the back end ask the provider for the money; never rejects. */
  check?: () => Promise<unknown>
}
