import { store } from '@/store'
import { isLoginKnown } from './askLogin'
import { isOn } from './values'

/**
 * Facts about whoever holds the phone. Words that claim one ("您未…") stand on "yes" or "no" alone; where it is unknown,
 * they are neutral or offer the login.
 */
export type Known = 'yes' | 'no' | 'unknown'

/** As the back end knows it: the phone also remembers a login that has run out. */
export const loggedIn = (): Known => {
  if (!store.state.token) return 'no'
  const isKnown = isLoginKnown()
  return isKnown === undefined ? 'unknown' : isKnown ? 'yes' : 'no'
}

/** A fact that only a record for this person would show: what a visitor doesn't find there may still be so. */
export const known = (isFound: boolean): Known => (isFound ? 'yes' : loggedIn() === 'yes' ? 'no' : 'unknown')

/**
 * What a record says of the person who has asked for it. To a visitor the back end says "no" to everything, and so it
 * does to a member whose login has run out.
 */
export const told = <Fields extends object>(
  record: Fields | null | undefined,
  name: keyof Fields & string,
): Known => (record && name in record ? known(isOn(record[name])) : 'unknown')

/** The phone remembers this record, too. */
const toldOfUser = (name: string) => (loggedIn() === 'yes' ? told(store.state.userInfo, name) : 'unknown')

/** The page's own record is newer than what the app knows of the person. */
const either = (own: Known, known: () => Known) => (own === 'unknown' ? known() : own)

export const isMember = (own: Known = 'unknown') => either(own, () => toldOfUser('is_member'))

export const isDistributor = (own: Known = 'unknown') => either(own, () => toldOfUser('dealer_user'))

export const hasRealName = () => toldOfUser('real_name')

/** Whoever has it already is not invited; a visitor is, and while nobody knows, the invitation waits. */
export const isInvited = (fact: Known) => fact === 'no' || (fact === 'unknown' && loggedIn() === 'no')
