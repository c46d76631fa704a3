import { Capacitor } from '@capacitor/core'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { openStorage, storage } from './storage'

const lock = vi.hoisted(() => ({ value: undefined as string | undefined, fails: false }))

vi.mock('./phoneStores', async (original) => ({
  ...(await original<typeof import('./phoneStores')>()),
  Keychain: {
    readToken: async () => ({ value: lock.value }),
    removeToken: async () => void (lock.value = undefined),
    async writeToken({ value }: { value: string }) {
      if (lock.fails) throw new Error('keychain:fail')
      lock.value = value
    },
  },
}))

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

test('a payment finds room in a full store, and what makes room for it can still be read', () => {
  const setItem = Storage.prototype.setItem
  storage.set('appSetting', { name: '拾光' })
  storage.set('location', '宁波')
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, ...entry) {
    if (localStorage.getItem('tovalen.appSetting')) throw new DOMException('full', 'QuotaExceededError')
    setItem.apply(this, entry)
  })
  storage.set('openMatters', ['order 12'])
  vi.restoreAllMocks()
  expect(localStorage.getItem('tovalen.openMatters')).toBe('["order 12"]')
  expect(localStorage.getItem('tovalen.location')).toBe('"宁波"')
  expect(storage.get('appSetting')).toEqual({ name: '拾光' })
})

test('another browser tab knows nothing of the way back from a login', () => {
  storage.set('currentPage', { route: 'pages/subPages/card/index' })
  storage.set('token', 'secret')
  sessionStorage.clear()
  expect([storage.get('currentPage'), storage.get('token')]).toEqual([undefined, 'secret'])
})

test('what lies damaged in the store reads as nothing', () => {
  localStorage.setItem('tovalen.userInfo', '{"user_id":')
  expect(storage.get('userInfo')).toBeUndefined()
})

test('a phone keeps its records in its own store, and every reader gets one of his own', async () => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  localStorage.setItem('CapacitorStorage.token', '"secret"')
  await openStorage()
  expect(storage.get('token')).toBe('secret')
  storage.set('aid', { aid: 1 })
  storage.get<{ aid: number }>('aid')!.aid = 2
  expect(storage.get('aid')).toEqual({ aid: 1 })
  storage.remove('token')
  await vi.waitFor(() => expect(localStorage.getItem('CapacitorStorage.token')).toBe(null))
  expect(localStorage.getItem('CapacitorStorage.aid')).toBe('{"aid":1}')
})

describe('on an iPhone', () => {
  const inBackup = () => localStorage.getItem('CapacitorStorage.token')

  beforeEach(async () => {
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
    vi.spyOn(Capacitor, 'isPluginAvailable').mockReturnValue(true)
    localStorage.setItem('CapacitorStorage.token', 'of the test before')
    storage.remove('token')
    await vi.waitFor(() => expect(inBackup()).toBe(null))
    Object.assign(lock, { value: undefined, fails: false })
  })

  test('who was logged in before the update stays so, and the token leaves the backups', async () => {
    localStorage.setItem('CapacitorStorage.token', '"secret"')
    await openStorage()
    expect(storage.get('token')).toBe('secret')
    await vi.waitFor(() => expect([lock.value, inBackup()]).toEqual(['"secret"', '']))
    await openStorage()
    expect(storage.get('token')).toBe('secret')
    storage.remove('token')
    await vi.waitFor(() => expect([lock.value, inBackup()]).toEqual([undefined, null]))
  })

  test('the login of an app that was removed is not that of the new one', async () => {
    lock.value = '"of the former owner"'
    await openStorage()
    expect(storage.get('token')).toBeUndefined()
  })

  test('a keychain that takes nothing logs nobody out', async () => {
    lock.fails = true
    storage.set('token', 'secret')
    await vi.waitFor(() => expect(inBackup()).toBe('"secret"'))
    await openStorage()
    expect(storage.get('token')).toBe('secret')
  })
})
