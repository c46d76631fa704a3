import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { HOME } from '@/config/pageTable'
import { layers } from '@/platform/dialogs'
import { pages, pushPage, startPages, stopPages } from '@/platform/pages'
import { store } from '@/store'
import { dialledNumber, navigationTo, openLink, pathOf, urlEncode } from './navigation'
import type { TabBar, TabItem } from './records'

const USER = 'pages/mainPages/user/index'
const GOODS = 'pages/subPages/goods/index/index'
const DISCOVERY = 'pages/mainPages/index/diypage?page_id=2'

const tab = (pagePath: TabItem['pagePath']) => ({
  pagePath,
  text: '',
  iconPath: '',
  selectedIconPath: '',
})

const serverTabs: TabBar = {
  style: {},
  checkList: [],
  list: [tab(DISCOVERY), null, tab({ type: '99', path: GOODS })],
}

beforeEach(() => {
  startPages()
})

afterEach(() => {
  stopPages()
  layers.modals.splice(0)
  store.commit('setTabbar', null)
  vi.unstubAllGlobals()
})

const opened = () => pages.map(({ url }) => url)

test.each([
  ['a tab page takes the place of the one before', null, { url: USER }, [USER]],
  ['the menu of the server decides as soon as it is here', serverTabs, { url: USER }, [HOME, USER]],
  ['a tab page with a query of its own', serverTabs, { url: DISCOVERY }, [DISCOVERY]],
  ['a tab page that the menu names as a link', serverTabs, { url: GOODS }, [GOODS]],
  [
    'a route with a query is no tab page',
    null,
    { url: `${HOME}?referee_id=9` },
    [HOME, `${HOME}?referee_id=9`],
  ],
  [
    'nor is one that is told something',
    null,
    { url: HOME, query: { referee_id: 9 } },
    [HOME, `${HOME}?referee_id=9`],
  ],
  [
    'a query comes on top of the route',
    null,
    { url: `${GOODS}?goods_id=1`, query: { goods_id: 12, room_id: 3, scene: undefined } },
    [HOME, `${GOODS}?goods_id=12&room_id=3`],
  ],
  [
    'a page whose query names a picture of the back end',
    null,
    { url: `${GOODS}?image=/web/api/1.png` },
    [HOME, `${GOODS}?image=/web/api/1.png`],
  ],
  ['another page on demand', null, { url: GOODS, redirectTo: true }, [GOODS]],
  [
    "an operator's link",
    null,
    { url: { type: 99, path: `/${GOODS}` }, query: { goods_id: 1 } },
    [HOME, `${GOODS}?goods_id=1`],
  ],
  ['a tab page that is written with a slash', null, { url: `/${USER}` }, [USER]],
  ['no route', null, { url: '' }, [HOME]],
  ['an empty link', null, { url: [] as never }, [HOME]],
  ['a route outside the page table', null, { url: 'pages/no/such/page' }, [HOME]],
])('navigationTo: %s', (_, tabBar, destination, expected) => {
  store.commit('setTabbar', tabBar)
  navigationTo(destination)
  expect(opened()).toEqual(expected)
  expect(layers.toast?.title).toBe(pathOf(destination.url) ? undefined : '敬请期待')
  layers.toast = null
})

test('whoever goes home from a page over it finds it once', () => {
  const [home] = pages
  pushPage(GOODS)
  const success = vi.fn()
  navigationTo({ url: HOME, success })
  expect(pages).toEqual([home])
  expect(success).toHaveBeenCalled()
})

const WEB = 'pages/mainPages/index/webview?link='

test('a menu entry of the back end opens the web page that it answers with', async () => {
  const entry = 'api/service/login'
  store.commit('setTabbar', { ...serverTabs, list: [tab(entry)] })
  vi.stubGlobal('fetch', async () => new Response('{"code":1,"data":{"url":"https://x.cn/"}}'))
  openLink(entry)
  await vi.waitFor(() => expect(opened()).toEqual([HOME, `${WEB}https%3A%2F%2Fx.cn%2F`]))
})

test.each([
  [
    { type: 12, path: 'https://x.cn/?a=1&b=客' },
    [HOME, `${WEB}https%3A%2F%2Fx.cn%2F%3Fa%3D1%26b%3D%E5%AE%A2`],
  ],
  [{ type: '99', path: GOODS }, [HOME, GOODS]],
  [{ type: '99' }, [HOME], '敬请期待'],
  [{ type: '13', path: 'x', app_id: 'wx1' }, [HOME], '当前渠道不支持跳转到小程序'],
  [{ type: '98', path: GOODS }, [HOME]],
  [GOODS, [HOME, GOODS]],
  [HOME, [HOME]],
  [`/${HOME}`, [HOME]],
  [[] as never, [HOME], '敬请期待'],
  ['', [HOME], '敬请期待'],
])('link %o', (link, expected, said?: string) => {
  openLink(link)
  expect(opened()).toEqual(expected)
  expect(layers.modals[0]?.content ?? layers.toast?.title).toBe(said)
  layers.toast = null
})

const answerWith = (body: object) => {
  const send = vi.fn(async (_address: string) => new Response(JSON.stringify(body)))
  vi.stubGlobal('fetch', send)
  return send
}

test('a route of the back end leads to the web page that it names, unless the person has gone on', async () => {
  const send = answerWith({ code: 1, data: { url: 'https://x.cn/?t=1' } })
  navigationTo({ url: 'api/movie.Movie/login' })
  await vi.waitFor(() => expect(opened()).toEqual([HOME, `${WEB}https%3A%2F%2Fx.cn%2F%3Ft%3D1`]))
  expect(send.mock.calls[0][0]).toMatch(/movie\.Movie\/login$/)
  navigationTo({ url: 'api/movie.Movie/login' })
  navigationTo({ url: GOODS })
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(opened().at(-1)).toBe(GOODS)
})

test('only the refused login of the car service reaches the one who opened it', async () => {
  const refusal = { code: 3, msg: '请先开通会员' }
  const onRefused = vi.fn()
  answerWith(refusal)
  openLink('api/movie.Movie/login', onRefused)
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(onRefused).not.toHaveBeenCalled()
  openLink({ type: '99', path: 'api/bargeCar.BargeCar/login' }, onRefused)
  await vi.waitFor(() => expect(onRefused).toHaveBeenCalledWith(refusal))
  expect(opened()).toEqual([HOME])
})

test('urlEncode leaves out what is empty, and the number 0', () => {
  expect(urlEncode({ a: 1, b: 0, c: '', d: [3, 4], e: '0', f: null, g: false })).toBe('a=1&d=3&d=4&e=0')
})

test.each([
  [13800000000, '13800000000'],
  ['+86 (571) 8888-6666', '+8657188886666'],
  ['客服：0571-88886666转8', '057188886666,8'],
  ['0571-88886666 / 13800000000', '057188886666'],
  ['*100#', '*100#'],
  ['0571——88886666', '057188886666'],
  ['400-800-1234（9:00-21:00）', '4008001234'],
  ['9:00-18:30 热线95588', '95588'],
  ['客服1：13800000000', '13800000000'],
  ['13800000000或13900000000', '13800000000'],
  ['138 0000 0000 139 0000 0000', '13800000000'],
  ['13800000000 13900000000', '13800000000'],
  ['（0571）88886666 转 8、88887777', '057188886666,8'],
  ['110', '110'],
  ['暂无', ''],
  [undefined, ''],
])('of %s the phone dials %s', (text, dialled) => {
  expect(dialledNumber(text)).toBe(dialled)
})
