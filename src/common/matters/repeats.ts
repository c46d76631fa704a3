import type { Matter } from './matter'
import { keyOf, openTries, type Subject, type Try } from './openTries'

/**
 * Who has been told that his first try may have worked, and wants to try again all the same: by what, since when. He is
 * not asked once more on the way to it.
 */
const wantedAt = new Map<string, number>()
const MINUTE = 60_000

/** Whoever wants to cancel what he may have paid does not want to pay for it once more. */
const wishOf = (entry: Try, { isCancelling = false }: Matter) =>
  `${isCancelling ? 'cancel ' : ''}${keyOf(entry)}`

export const wantRepeat = (entry: Try, matter: Matter) => void wantedAt.set(wishOf(entry, matter), Date.now())

export const wantsRepeat = (entry: Try, matter: Matter) => {
  const since = wantedAt.get(wishOf(entry, matter)) ?? 0
  return since >= entry.time && Date.now() - since < MINUTE
}

export const forgetRepeat = (entry: Try, matter: Matter) => void wantedAt.delete(wishOf(entry, matter))

/** He tries again now: true if he had said that he wants to. */
export const beginRepeat = (subject: Subject) =>
  [subject, ...openTries(subject)].filter((one) => wantedAt.delete(keyOf(one))).length > 0

/** Nothing was sent: he still wants to. */
export const resumeRepeat = (subject: Subject) =>
  openTries(subject).forEach((one) => wantedAt.set(keyOf(one), Date.now()))
