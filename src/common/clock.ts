/** How far the phone's clock is behind the back end's, in milliseconds, as far as the answers have proved it. */
let behind = 0

/** The moment by the back end's clock. For what is counted from one event to another, `Date.now()` serves. */
export const sharedNow = () => Date.now() + behind

/**
 * The `Date` of an answer has whole seconds and was written at some moment between sending and arrival: the clock is
 * corrected only as far as this proves it wrong.
 */
export const hearTime = (date: string | null, sentAt: number, arrivedAt: number) => {
  const second = Date.parse(date ?? '')
  if (Number.isNaN(second)) return
  behind = Math.min(Math.max(behind, second - arrivedAt), second + 999 - sentAt)
}
