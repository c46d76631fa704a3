import { store } from '@/store'
import { isLoginKnown } from './askLogin'
import { isOn } from './values'

/**
 * Facts about the person who holds the phone. Pages may claim one ("您未…") only if it is "yes" or "no"; where it is
 * unknown, they stay neutral or offer the login.
 */
export type Known = 'yes' | 'no' | 'unknown'

/** What the back end says counts: the phone may remember a login that has run out. */
export const loggedIn = (): Known => {
  if (!store.state.token) return 'no'
  const isKnown = isLoginKnown()
  return isKnown === undefined ? 'unknown' : isKnown ? 'yes' : 'no'
}

/** For facts that only a person's own records show, such as a card: a visitor may have one although none is found. */
export const known = (isFound: boolean): Known => (isFound ? 'yes' : loggedIn() === 'yes' ? 'no' : 'unknown')

/** A fact from a record that was read for this person. To visitors, and after a login has run out, it says "no". */
export const told = <Fields extends object>(
  record: Fields | null | undefined,
  name: keyof Fields & string,
): Known => (record && name in record ? known(isOn(record[name])) : 'unknown')

/** The phone may remember this record from a login that has run out. */
const toldOfUser = (name: string) => (loggedIn() === 'yes' ? told(store.state.userInfo, name) : 'unknown')

/** What the page has read itself is newer. */
const either = (own: Known, known: () => Known) => (own === 'unknown' ? known() : own)

export const isMember = (own: Known = 'unknown') => either(own, () => toldOfUser('is_member'))

export const isDistributor = (own: Known = 'unknown') => either(own, () => toldOfUser('dealer_user'))

export const hasRealName = () => toldOfUser('real_name')

/** Whether to invite people to become it: visitors are invited, but nobody as long as his login may still prove good. */
export const isInvited = (fact: Known) => fact === 'no' || (fact === 'unknown' && loggedIn() === 'no')
