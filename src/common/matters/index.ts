/**
 * What costs something or can be done only once, and stays in doubt when its answer is lost. `submission()` and the payment
 * sheet take care of it, given a `Matter`. Whoever sends by himself asks `mayBegin` first, and tells an `Attempt` what
 * becomes of the request.
 */
export type { Matter, Shown } from './matter'
export { CONFIRMING, mayBegin } from './mayBegin'
export { Attempt } from './attempt'
export { isInDoubt } from './openTries'
export { awaitsNotice, beforeReading, closeOncePaid, endNews, PAID_BEFORE } from './paymentNews'
export { hearRefusal } from './explanations'
