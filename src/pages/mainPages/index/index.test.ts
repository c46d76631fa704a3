/*
 * Mounts the home page with a stubbed `fetch` and checks when its loading cover lifts, which
 * answers count and what they put on the page. `openHome` plays the platform's part by relaunching
 * the home page and running `load`; the tests then run `show` or `pullDownRefresh` themselves.
 * Several stubs hold an answer back, so that a test decides what arrives first.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import Loading from '@/components/template/Loading.vue'
import { HOME } from '@/config/pageTable'
import { pushPage, relaunchPage, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { askAhead } from './ahead'
import HomePage from './index.vue'

// Faked timers or a stubbed `fetch` left in place would reach into the next test.
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const openHome = () => {
  relaunchPage(HOME)
  const $page = topPage()!
  const home = mount(HomePage, { global: { mocks: { $page }, components: { PageLoading: Loading } } })
  $page.run('load', {})
  return { $page, home }
}

test('a back end that never answers holds nobody under the cover', async () => {
  // Only the timeouts are faked, so that ten seconds pass at once while promises settle as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const { home } = openHome()
  expect(home.find('.page-loading').exists()).toBe(true)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(home.find('.page-loading').exists()).toBe(false)
  expect(home.text()).toContain('重试')
})

test('a slow answer about the person holds nobody under the cover, and fills in his card', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The resolver is kept outside the promise, so the test chooses when the person's answer
  // arrives. Until then every request except the layout's waits for it.
  let tellUser = (_: unknown) => {}
  const user = new Promise((resolve) => (tellUser = resolve))
  const card = { key: 'graphiccenter', params: { isshow: 1 } }
  vi.stubGlobal('fetch', async (address: string) => {
    const data = address.includes('getHomeConfigInfo') ? [{}, card] : await user
    return new Response(JSON.stringify({ code: 1, data }))
  })
  const { $page, home } = openHome()
  $page.run('show')
  await vi.advanceTimersByTimeAsync(3000)
  expect(home.find('.page-loading').exists()).toBe(false)
  // The layout is there but the person isn't known yet, so the card still invites to log in.
  expect(home.text()).toContain('点击登录')
  tellUser({ userInfo: { user_id: 7, nickName: '林小满' } })
  await vi.waitFor(() => expect(home.text()).toContain('林小满'))
})

test('the answer of an earlier try counts, and lifts no cover but its own', async () => {
  // Each layout request leaves its resolver here in the order of asking, so the first can be
  // answered while the second stays open.
  const answers: ((layout: unknown[]) => void)[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    const isLayout = address.includes('getHomeConfigInfo')
    const data = isLayout ? await new Promise((resolve) => answers.push(resolve)) : null
    return new Response(JSON.stringify({ code: 1, data }))
  })
  const { $page, home } = openHome()
  $page.run('pullDownRefresh')
  $page.run('pullDownRefresh')
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // The new page lies on top when the old answer arrives, and the cover mounted for it below must
  // stay.
  pushPage('pages/subPages/goods/index/index')
  const next = mount(Loading, { global: { mocks: { $page: topPage() } } })
  answers[0]([{ params: { title: '首页' } }])
  await vi.waitFor(() => expect(home.find('.page-loading').exists()).toBe(false))
  expect($page.window.title).toBe('首页')
  expect(next.find('.page-loading').exists()).toBe(true)
})

// The last column counts layout requests: 1 when the page takes the answers asked for ahead, 2
// when it discards them and asks anew.
test.each([
  ['shows at once', '', 1],
  ['is dropped when somebody else has logged in meanwhile', 'another', 2],
])('what the start has asked for %s', async (_, token, times) => {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.includes('getHomeConfigInfo')) asked.push(address)
    return new Response(JSON.stringify({ code: 1, data: [{ params: { title: '湖边小城' } }] }))
  })
  relaunchPage(HOME)
  const $page = topPage()!
  askAhead($page)
  // The early request has to be out before the token changes, so that it belongs to the earlier
  // login.
  await vi.waitFor(() => expect(asked).toHaveLength(1))
  storage.set('token', token)
  // Mounted by hand because `openHome` would relaunch the page, and the early answers are kept
  // under this very page object.
  mount(HomePage, { global: { mocks: { $page }, components: { PageLoading: Loading } } })
  $page.run('show')
  await vi.waitFor(() => expect($page.window.title).toBe('湖边小城'))
  expect(asked).toHaveLength(times)
})

test('a category that was open gives way to a layout without a strip', async () => {
  // Turned into JSON anew for each answer, so changing `pattern` further down alters what the next
  // refresh brings.
  const head = { params: { title: '首页', pattern: 2, classtype: 1 } }
  const notice = { key: 'graphicnotice', params: { isshow: 1, text: '周末好去处' } }
  const answers: Record<string, () => unknown> = {
    getHomeConfigInfo: () => [head, notice],
    getCateList: () => [{ category_id: 7, name: '美食' }],
    'goods/lists': () => ({ list: { data: [{ goods_id: 1, goods_name: '片儿川面' }] } }),
  }
  vi.stubGlobal('fetch', async (address: string) => {
    const [, answer] = Object.entries(answers).find(([route]) => address.includes(route)) ?? []
    return new Response(JSON.stringify({ code: 1, data: answer?.() ?? null }))
  })
  const { $page, home } = openHome()
  const see = (text: string) => vi.waitFor(() => expect(home.text()).toContain(text))
  $page.run('show')
  await see('美食')
  // Button 0 is the layout's own entry, so 1 is the first category.
  await home.findAll('.strip button')[1].trigger('click')
  await see('片儿川面')
  head.params.pattern = 1
  $page.run('pullDownRefresh')
  // The notice belongs to the layout; seeing it shows that the goods no longer take its place.
  await see('周末好去处')
  expect(home.text()).not.toContain('片儿川面')
  $page.close()
})
