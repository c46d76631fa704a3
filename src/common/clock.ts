/** How far the phone's clock is behind the back end's, in milliseconds. */
let behind = 0

/** Now, by the back end's clock. For the time between two events on this phone use `Date.now()`. */
export const sharedNow = () => Date.now() + behind

/**
 * An answer's `Date` header has whole seconds, and was written at some moment while the request was under way. The
 * clock is corrected only if it can't be right, and no more than necessary: otherwise it would jump with every
 * answer.
 */
export const hearTime = (date: string | null, sentAt: number, arrivedAt: number) => {
  const second = Date.parse(date ?? '')
  if (Number.isNaN(second)) return
  behind = Math.min(Math.max(behind, second - arrivedAt), second + 999 - sentAt)
}
