/**
 * What must not be done twice by mistake. `submission()` and the payment sheet see to it for every `Matter` that they
 * are given. Code that sends by itself asks `mayBegin` first, and tells an `Attempt` what becomes of the request.
 */
export type { Arrival, Matter, Shown } from './matter'
export { CONFIRMING, mayBegin } from './mayBegin'
export { Attempt } from './attempt'
export { isInDoubt, type Awaited } from './openTries'
export { awaitedIn, beforeArrivals, purchasesAwaited, readIfAwaited, whenThere } from './arrivals'
export { awaitsNotice, beforeReading, closeOncePaid, endNews, PAID_BEFORE } from './paymentNews'
export { hearRefusal, LOOK_OUTSIDE, lookAfter } from './explanations'
