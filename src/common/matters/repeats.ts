import type { Matter } from './matter'
import { keyOf, openTries, type Subject, type Try } from './openTries'

/**
 * When somebody was told that his first try may have worked, and chose to try again all the same. On the way there he
 * passes several checks, and only the first one asks him.
 */
const chosenAt = new Map<string, number>()
const MINUTE = 60_000

/** Whoever cancels an order that he may have paid has not agreed to pay it once more. */
const choiceOf = (first: Try, { isCancelling }: Matter) => `${isCancelling ? 'cancel ' : ''}${keyOf(first)}`

export const chooseRepeat = (first: Try, matter: Matter) =>
  void chosenAt.set(choiceOf(first, matter), Date.now())

export const hasChosenRepeat = (first: Try, matter: Matter) => {
  const time = chosenAt.get(choiceOf(first, matter)) ?? 0
  return time >= first.time && Date.now() - time < MINUTE
}

export const forgetRepeat = (first: Try, matter: Matter) => void chosenAt.delete(choiceOf(first, matter))

/** The new try begins: true if somebody has chosen it so. */
export const beginRepeat = (subject: Subject) =>
  [subject, ...openTries(subject)].filter((one) => chosenAt.delete(keyOf(one))).length > 0

/** Nothing was sent after all: the choice still stands. */
export const resumeRepeat = (subject: Subject) =>
  openTries(subject).forEach((one) => chosenAt.set(keyOf(one), Date.now()))
