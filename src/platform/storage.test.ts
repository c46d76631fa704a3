import { expect, test, vi } from 'vitest'
import { storage } from './storage'

test('a value that the browser has no room for replaces the old one all the same', () => {
  storage.set('token', 'old')
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  storage.set('token', 'new')
  expect(storage.get('token')).toBe('new')
  setItem.mockRestore()
  storage.set('token', 'newest')
  localStorage.setItem('tovalen.token', '"of another window"')
  expect(storage.get('token')).toBe('of another window')
  storage.remove('token')
  expect(storage.get('token')).toBeUndefined()
})

test('what lies damaged in the store reads as nothing', () => {
  localStorage.setItem('tovalen.userInfo', '{"user_id":')
  expect(storage.get('userInfo')).toBeUndefined()
})
