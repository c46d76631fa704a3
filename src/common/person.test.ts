import { beforeEach, expect, test } from 'vitest'
import { store } from '@/store'
import { hearLogin } from './askLogin'
import { hasRealName, isInvited, isMember, loggedIn, told, type Known } from './person'

beforeEach(() => {
  store.commit('token', '')
  store.commit('userInfo', {})
})

const arrive = (login: 'visitor' | 'asked' | 'known' | 'run out') => {
  if (login === 'visitor') return
  store.commit('token', `${login} ${Math.random()}`)
  store.commit('userInfo', { user_id: 7, is_member: 1, real_name: '' })
  if (login !== 'asked') hearLogin(login === 'known')
}

test.each<[Parameters<typeof arrive>[0], Known, Known, Known, Known, boolean]>([
  // Login, logged in, member as the page's record says "no", member without one, real name, invited to join.
  ['visitor', 'no', 'unknown', 'unknown', 'unknown', true],
  ['asked', 'unknown', 'unknown', 'unknown', 'unknown', false],
  ['known', 'yes', 'no', 'yes', 'no', false],
  ['run out', 'no', 'unknown', 'unknown', 'unknown', true],
])(
  'of a login that is %s only what the back end knows is claimed',
  (login, is, own, member, name, invited) => {
    arrive(login)
    expect([
      loggedIn(),
      isMember(told({ is_member: '0' }, 'is_member')),
      isMember(),
      hasRealName(),
      isInvited(isMember()),
    ]).toEqual([is, own, member, name, invited])
  },
)

test('a record that says "yes" knows the person; one that is silent says nothing', () => {
  expect(told({ is_member: '1' }, 'is_member')).toBe('yes')
  arrive('known')
  expect(told({} as { is_member?: number }, 'is_member')).toBe('unknown')
  expect(told({ is_member: undefined }, 'is_member')).toBe('no')
})

test('what was heard of one login says nothing of the next', () => {
  arrive('run out')
  store.commit('token', 'another')
  expect(loggedIn()).toBe('unknown')
})
