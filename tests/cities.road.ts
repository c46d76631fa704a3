import { expect, test } from 'vitest'
import { member, openApp, shop, type Road } from './browser'
import { intercept, reword } from './network'

const HOME = 'pages/mainPages/index/index'
const HANGZHOU = { aid: 1, areaname: '杭州' }
const SHANGHAI = { aid: 3, areaname: '上海' }
const IN_SHANGHAI = { appLatitude: '31.23042', appLongitude: '121.47370', getLocationTime: Date.now() }

/** What the home page shows of a city: its name, whose layout, the first category of its strip, a tab of its bar. */
const shownBy = ({ page }: Road) =>
  page.evaluate(() => {
    const home = document.querySelector('.page-frame:not([inert])')!
    const text = (part: string) => home.querySelector<HTMLElement>(part)?.innerText.trim() ?? ''
    const layout = /整点秒杀|..好去处/.exec(text('.diy-page'))?.[0] ?? ''
    const strip = text('.strip .entries').split(/\s+/)[1] ?? ''
    const tab = /发现/.exec(text('.tab-bar'))?.[0] ?? ''
    return [text('.place'), layout, strip, tab].join(' ')
  })

const IN = { hangzhou: '杭州 整点秒杀 美食 发现', shanghai: '上海 上海好去处 茶与山货 ' }

test.each([
  ['picked last time gives way to the one that the phone is in', { aid: SHANGHAI }, IN.hangzhou],
  [
    'left behind gives way to the one that the phone has come to',
    { aid: HANGZHOU, ...IN_SHANGHAI },
    IN.shanghai,
  ],
  ['unknown at the first start is the one that the phone is in', IN_SHANGHAI, IN.shanghai],
])('a city that was %s, and nothing of another one shows', async (_, stored, city) => {
  const road = await openApp('', { user: member, stored })
  await expect.poll(() => shownBy(road)).toBe(city)
  await road.page.waitForTimeout(500)
  expect(await shownBy(road)).toBe(city)
})

test('a city whose own settings know no others lets people go on to them, and the next start finds theirs', async () => {
  const road = await openApp('pages/mainPages/user/setting', { user: member, stored: { aid: HANGZHOU } })
  const { page, see, tap, arrive } = road
  await see('版本号')
  await reword(page, /setting\/index.*&aid=3&/, (setting: object) => ({ ...setting, agent_open: 0 }))
  await page.evaluate(() => (location.hash = '#/pages/subPages/address/aid'))
  await tap('上海')
  await arrive(HOME)
  await expect.poll(() => shownBy(road)).toBe(IN.shanghai)
  await tap('上海')
  await arrive('pages/subPages/address/aid')
  await page.goto('/')
  await expect.poll(() => shownBy(road)).toBe(IN.hangzhou)
})

test('whoever goes back from a picked city finds nothing of it, and is asked once', async () => {
  shop.setting.agent_tip_switch = 1
  const road = await openApp('pages/subPages/address/aid', { user: member })
  const { page, see, tap, arrive } = road
  await tap('上海')
  await arrive(HOME)
  await see('定位到您在杭州,是否切换到该地区？')
  await tap('取消')
  expect(await shownBy(road)).toBe(IN.shanghai)
  await tap('茶与山货')
  await page.getByText('西湖龙井').tap()
  await arrive('pages/subPages/goods/index/index')
  await road.back()
  await see('定位到您在杭州,是否切换到该地区？')
  await tap('确定')
  await expect.poll(() => shownBy(road)).toBe(IN.hangzhou)
  await page.waitForTimeout(1000)
  expect(await page.getByText('是否切换到该地区').count()).toBe(0)
  shop.setting.agent_tip_switch = 0
})

test('a city that was visited long ago is asked of the agent who serves it now, however soon it is tapped', async () => {
  const S_RECENT_CITIES = [{ id: 330200, name: '宁波', agent_id: 99 }]
  const road = await openApp('pages/mainPages/user/setting', { user: member, stored: { S_RECENT_CITIES } })
  await road.see('版本号')
  await road.slowDown(1000)
  await road.page.evaluate(() => (location.hash = '#/pages/subPages/address/aid'))
  await road.page.locator('.card', { hasText: '最近访问的城市' }).getByText('宁波').tap()
  await road.arrive(HOME)
  await road.see('宁波好去处')
})

test('a city that was found is asked of the agent whom the search names, though the lists know nobody there', async () => {
  const road = await openApp('pages/mainPages/user/setting', { user: member })
  const { page, see, tap, arrive } = road
  await see('版本号')
  const citylist = { S: [{ id: 320500, name: '苏州', agent_id: null }] }
  await intercept(page, /cityList/, (call) => call.fulfill({ json: { code: 1, data: { citylist } } }))
  await page.evaluate(() => (location.hash = '#/pages/subPages/address/aid'))
  await see('苏州')
  await page.getByPlaceholder('输入城市名或拼音查询').fill('苏州')
  await tap('搜索')
  await see('目前搜索的城市')
  await tap('苏州')
  await arrive(HOME)
  await see('苏州好去处')
})

test('a city whose home is the free-bill page lets people go to their own, with the settings of that one', async () => {
  const road = await openApp('pages/subPages/address/aid', { user: member, stored: { aid: HANGZHOU } })
  const { page, see, tap, arrive } = road
  await reword(page, /setting\/index.*&aid=1&/, (setting: object) => ({
    ...setting,
    free: { free_home_page: 1 },
  }))
  await page.reload()
  await see('热门城市')
  await tap('苏州')
  await arrive(HOME)
  await see('苏州好去处')
  await page.evaluate(() => (location.hash = '#/pages/subPages/payOnline/index?id=1'))
  await page.getByPlaceholder('请输入支付金额').fill('10')
  await tap('立即买单')
  // Its agent takes money in one way only, so nobody is asked for it.
  await see('演练：支付成功')
})
