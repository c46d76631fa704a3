import { Capacitor } from '@capacitor/core'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { HOME } from '@/config/pageTable'
import { askAtFirstStart, hasConsent } from '@/platform/consent'
import { layers } from '@/platform/dialogs'
import { pages, startPages, stopPages, topPage } from '@/platform/pages'
import { pushClientId, showNotice, startPush } from '@/platform/push'
import { restartApp } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { noteInstalled, push, upDate } from './launch'
import { checkVersion } from './site'

vi.mock('@/platform/push', () => ({
  startPush: vi.fn(),
  showNotice: vi.fn(),
  pushClientId: vi.fn(),
  downloadIcon: async (address: string) => {
    if (!address) throw new Error('no icon')
    return 'local.png'
  },
}))
vi.mock('@/platform/runtime', async (original) => ({ ...(await original()), restartApp: vi.fn() }))

const DAY = 24 * 60 * 60 * 1000

/** The phone that the app runs on, and whether its owner has agreed to the privacy terms. */
const runOn = (platform: 'android' | 'ios', hasAgreed = true) => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue(platform)
  storage.set('privacyConsent', hasAgreed)
}

beforeEach(() => {
  vi.useFakeTimers()
  startPages()
})

afterEach(() => {
  storage.clear()
  stopPages()
  layers.modals.splice(0)
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test.each([
  ['1.0.59', '1.0.60', true],
  ['1.0.59', '1.0.59', false],
  ['1.1', '1.0.99', false],
  ['1.0.9', '1.0.10', true],
  ['1.0.59', '1.0.59.1', false],
])('running %s, newest %s: an update %s', (current, latest, isNewer) => {
  expect(checkVersion(current, latest)).toBe(isNewer)
})

test.each([
  ['wanted', 0, true, [HOME, 'pages/mainPages/user/update']],
  ['not wanted', 0, false, [HOME]],
  ['compulsory', 1, true, ['pages/mainPages/user/update']],
])('an update that is %s', async (_, isForced, confirm, open) => {
  runOn('android')
  const version = { version_no: '1.0.60', description: '更快', is_force_update: isForced }
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 1, data: { app: version } })))
  const done = upDate()
  await vi.waitFor(() => expect(layers.modals).toHaveLength(1))
  expect(layers.modals[0]).toMatchObject({ title: '发现新版本', content: '更快', showCancel: !isForced })
  layers.modals[0].settle({ confirm, cancel: !confirm })
  await done
  expect(pages.map(({ route }) => route)).toEqual(open)
  expect(storage.get('update')).toEqual(confirm ? version : undefined)
})

test('a version that was installed but does not run is told as failed, and offered again at the next start', async () => {
  runOn('ios')
  vi.stubGlobal('fetch', async () => new Response('{"code":1,"data":{"app":{"version_no":"1.0.60"}}}'))
  noteInstalled('1.0.60')
  for (const title of ['更新失败', '发现新版本']) {
    upDate()
    await vi.waitFor(() => expect(layers.modals.map((modal) => modal.title)).toEqual([title]))
    layers.modals[0].settle({ confirm: false, cancel: true })
  }
})

const LINK = 'pages/mainPages/index/webview?link=https%3A%2F%2Fx.cn%2F%3Fa%3D1%26b%3D%25'
const encode = (record: object) => encodeURIComponent(JSON.stringify(record))

test.each([
  ['android', encode({ linkUrl: LINK })],
  ['android', encode({ linkUrl: LINK, logoUrl: 'https://x.cn/logo.png' })],
  ['android', { data: encode({ linkUrl: LINK, logoUrl: 'https://x.cn/logo.png' }) }],
  ['android', { linkUrl: LINK }],
  ['ios', { data: encodeURIComponent(LINK) }],
] as const)('on %s a tapped notice opens the page that the message %o names', async (platform, payload) => {
  runOn(platform)
  push()
  const [receive, tap] = vi.mocked(startPush).mock.lastCall!
  await receive({ content: '开抢啦', payload, type: 'receive' })
  expect(topPage()?.url).toBe(HOME)
  tap(vi.mocked(showNotice).mock.lastCall![0].payload)
  expect(topPage()?.url).toBe(LINK)
})

test('a message that is a notice opens its page at once', async () => {
  runOn('android')
  push()
  const [receive] = vi.mocked(startPush).mock.lastCall!
  await receive({ content: '', payload: encode({ linkUrl: LINK, templateType: 'notice' }), type: 'receive' })
  expect(topPage()?.url).toBe(LINK)
})

test('the push service is asked for its id until it has one', async () => {
  runOn('ios')
  vi.mocked(pushClientId).mockReturnValueOnce(null).mockReturnValueOnce('null').mockReturnValueOnce('phone-1')
  push()
  await vi.advanceTimersByTimeAsync(1000)
  expect(storage.get('clientid')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(1000)
  expect(storage.get('clientid')).toBe('phone-1')
})

test('an Android phone asks for consent at its first start, once', async () => {
  runOn('android')
  storage.remove('privacyConsent')
  const answer = askAtFirstStart()
  layers.modals[0].settle({ confirm: false, cancel: true })
  expect([await answer, await askAtFirstStart(), hasConsent()]).toEqual([false, false, false])
  runOn('ios')
  expect([await askAtFirstStart(), hasConsent()]).toEqual([false, true])
})

test('without consent nothing is registered, and the terms are offered every third day', async () => {
  runOn('android', false)
  vi.mocked(startPush).mockClear()
  push()
  await vi.advanceTimersByTimeAsync(2 * DAY)
  push()
  expect(layers.modals).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(1)
  push()
  push()
  expect(layers.modals).toHaveLength(1)
  layers.modals[0].settle({ confirm: true, cancel: false })
  await vi.advanceTimersByTimeAsync(0)
  expect(restartApp).toHaveBeenCalledOnce()
  expect(startPush).not.toHaveBeenCalled()
})
