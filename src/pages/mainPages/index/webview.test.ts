import { Capacitor } from '@capacitor/core'
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { HOME } from '@/config/pageTable'
import { openAddress } from '@/platform/browser'
import { isFromOutside } from '@/platform/entrance'
import { pushPage, relaunchPage, topPage } from '@/platform/pages'
import { shareAddress } from '@/platform/share'
import WebViewPage from './webview.vue'

vi.mock('@/platform/browser', async (original) => ({
  ...(await original<typeof import('@/platform/browser')>()),
  openAddress: vi.fn(async () => true),
}))

afterEach(() => vi.restoreAllMocks())

const open = async (link: string) => {
  relaunchPage(HOME)
  pushPage(`pages/mainPages/index/webview?link=${link}`)
  const $page = topPage()!
  const page = mount(WebViewPage, { global: { mocks: { $page } } })
  $page.run('load', $page.options)
  await flushPromises()
  return page.findAll('iframe').map((frame) => [frame.attributes('src'), frame.attributes('allow')])
}

const once = encodeURIComponent
const own = new URL('/news?id=1', location.href).href

test.each([
  [once('https://a.cn/x?a=1&b=2'), 'https://a.cn/x?a=1&b=2', ''],
  ['https://a.cn/x', 'https://a.cn/x', ''],
  [once('https://a.cn/x?sign=a%2Bb%3D'), 'https://a.cn/x?sign=a%2Bb%3D', ''],
  [once(once('https://a.cn/50%')), 'https://a.cn/50%', ''],
  [once(own), own, 'geolocation; camera'],
  [once('javascript:alert(1)')],
  [once(' JavaScript:alert(1)')],
  ['data:text/html,x'],
  [''],
])('the link %s shows %s, which may ask for "%s"', async (link, ...frame) => {
  expect(await open(link)).toEqual(frame.length ? [frame] : [])
})

test("a link in somebody's text to a page of the app opens that page, which trusts it no more than the address bar", async () => {
  const page = 'pages/mainPages/index/webview?link=https%3A%2F%2Fa.cn%2Fx'
  expect(await open(`${once(shareAddress(page))}&named=1`)).toEqual([])
  expect([topPage()?.url, isFromOutside(topPage()!)]).toEqual([page, true])
})

test('on a phone the system shows the page, and the way back leads to where the link was', async () => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  expect(await open('https://a.cn/x')).toEqual([])
  expect(openAddress).toHaveBeenCalledWith('https://a.cn/x')
  expect(topPage()?.route).toBe(HOME)
})
