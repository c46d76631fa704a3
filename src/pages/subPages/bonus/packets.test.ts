/*
 * Checks how a packet record becomes a view number and a popup for one person, and how the
 * activity's settings are merged into a group's record. The cases run `arrive` first and read the
 * view from the packet it returns, since an expired group has its code changed to 5 there.
 */
import { expect, test } from 'vitest'
import { now } from '@/common/dates'
import { arrive, mergeDetail, viewOf, type Packet } from './packets'

const ME = 7
const members = [{ user_id: '7' }, { user_id: 8 }]
const later = now() + 600

// Order matters in these cases: a popup from the back end comes before expiry, and expiry before
// the full group. An end one second away is already over, as the limit is two seconds from now.
test.each<[string, Packet, number, string]>([
  ['an activity, however old', { code: 1, over_time: 1 }, 1, ''],
  ['a group that ends in a second', { code: 3, over_time: now() + 1 }, 5, ''],
  ['a group without an end', { code: '2' }, 2, ''],
  ['an end of 0', { code: 2, over_time: 0 }, 5, ''],
  ['no code', {}, 1, ''],
  ['a full group for its member', { code: 2, status: '2', join_user: members, over_time: later }, 2, 'open'],
  ['a full group for others', { code: 3, status: 2, join_user: [{ user_id: 8 }], over_time: later }, 3, ''],
  ['a full group that is over', { code: 2, status: 2, join_user: members, over_time: 1 }, 5, ''],
  ['a message from the back end', { code: 2, status: 2, join_user: members, popup: {} }, 2, 'receive'],
])('%s', (_, given, view, popup) => {
  const shown = arrive(given, ME)
  expect([viewOf(shown.packet), shown.popup]).toEqual([view, popup])
})

test('a group keeps its own id beside what the activity says', () => {
  // Both records have an id. The activity's 4 is dropped in the merge, so the group's 31 stays.
  const answer = { id: 31, code: 2, activity_data: { id: 4, type: 20, money: '8.80', use_rule: undefined } }
  expect(mergeDetail(answer)).toMatchObject({ id: 31, code: 2, type: 20, money: 8.8 })
  expect(mergeDetail({ id: 5, money: '10.00' })).toMatchObject({ id: 5, money: 10 })
})
