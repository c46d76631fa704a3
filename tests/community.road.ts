import { expect, test } from 'vitest'
import { findListing } from '../sample/records/goods.ts'
import { findLeader, leaders } from '../sample/records/leaders.ts'
import { createUser } from '../sample/records/user.ts'
import { memory } from '../sample/themes/community.ts'
import { openApp, shop, type Road } from './browser'
import { intercept, loseAnswer } from './network.ts'

const GOODS = 'pages/subPages/cgp/index/index'
const CHECKOUT = 'pages/subPages/flow/checkout'

const neighbour = (nickName: string, mobile: string) => {
  const user = createUser({ nickName, mobile })
  shop.users.push(user)
  return user
}

const held = (userId: number) =>
  shop.cart
    .filter(({ user_id, cart }) => user_id === userId && cart === 'cgp')
    .map(({ goods_id, count }) => [goods_id, count])

const row = ({ page }: Road, name: string) =>
  page.locator('[data-route]:not([inert]) article').filter({ hasText: name })
const plus = (road: Road, name: string) => row(road, name).getByRole('button', { name: '增加' })

test('what the cart holds is what is ordered, from a leader chosen on the way, and paid once', async () => {
  const user = neighbour('何小禾', '13900000041')
  const road = await openApp('', { user, stored: { isShowAdvert: '1' } })
  const { page, tap, see, arrive, back } = road
  await tap('社区团购')
  await arrive('pages/subPages/cgp/diypage/index')
  await see('暂未选择团长！')
  await tap('分类')
  await arrive(GOODS)

  await plus(road, '临海蜜橘').tap()
  await plus(road, '临海蜜橘').tap()
  await see('￥39.80')
  await tap('新鲜蔬菜')
  await plus(road, '本地矮脚青菜').tap()
  await see('￥43.30')
  await intercept(page, /Cart\/add/i, (call) => call.abort())
  await plus(road, '崇明番茄').tap()
  await see('暂时连不上服务')
  await tap('去结算')
  await see('(共3件商品)')
  expect(await page.locator('[role=dialog] article').count()).toBe(2)
  await tap('去结算')
  await arrive(CHECKOUT)
  await see('43.30元')

  await tap('提交订单')
  await see('亲，您还没有绑定团长哦！')
  await tap('确定')
  await arrive('pages/subPages/cgp/address/address')
  await tap('翠苑的老郑')
  await see('是否绑定该团长')
  await loseAnswer(page, /bindReg/, Infinity)
  await tap('确定')
  await page.locator('.own', { hasText: '翠苑的老郑' }).waitFor()
  await back()
  await arrive(CHECKOUT)
  await see('翠苑的老郑')
  await tap('提交订单')
  await tap('确认支付')
  await tap('演练：取消支付')
  await see('支付失败')
  await tap('确定')
  await arrive('pages/mainPages/order/index')

  await tap('去支付')
  const confirm = page.getByRole('button', { name: '确认支付' })
  await confirm.evaluate((button: HTMLElement) => (button.click(), button.click()))
  await tap('演练：支付成功')
  await arrive('pages/subPages/order/detail')
  await see('翠苑一区')
  const list = await openApp('pages/subPages/cgp/order/index', { user })
  await list.see('合计：')
  await list.see('待发货')
  expect(await list.page.locator('article').count()).toBe(1)
  expect(shop.orders.filter(({ user_id }) => user_id === user.user_id)).toMatchObject([
    { express_type: 5, leader: 5, pay_price: '43.30', lines: [{ count: 2 }, { count: 1 }] },
  ])
  expect(shop.orders[0].paid).toBeGreaterThan(0)
})

test('a quantity is typed anew without losing its row; a follower prompt holds the checkout back', async () => {
  const user = neighbour('陈小川', '13900000042')
  shop.cart.push(
    ...['3001', '3006'].map((goods_id) => ({
      user_id: user.user_id,
      goods_id,
      goods_sku_id: '0',
      count: 3,
      cart: 'cgp',
    })),
  )
  const road = await openApp(`${GOODS}?reg_id=6`, { user })
  const { page, tap, see, miss, arrive } = road
  await tap('去结算')
  await see('不可下单')
  expect(leaders(shop).chosen.get(user.user_id)).toBe(6)
  const field = page.locator('[role=dialog] article').first().getByLabel('数量').last()
  await field.fill('')
  await page.waitForTimeout(400)
  await field.fill('12')
  await see('￥238.80')
  expect(held(user.user_id)).toEqual([
    ['3001', 12],
    ['3006', 3],
  ])
  memory(shop).mustFollow = true
  await field.fill('2')
  await see('￥39.80')
  await tap('去结算')
  await see('关注公众号后，就可以下单啦')
  memory(shop).mustFollow = false
  await page.getByRole('button', { name: '关闭' }).last().tap()
  await miss('关注公众号后，就可以下单啦')
  await tap('去结算')
  await arrive(CHECKOUT)
  expect(await road.url()).toContain('&cart_indexes=["3001_0"]&')
})

test('a neighbour who has looked first, and logs in to buy, orders from the leader whose poster he has seen', async () => {
  const user = neighbour('阿远', '13900000047')
  const road = await openApp(`${GOODS}?reg_id=5`)
  const { tap, arrive, see } = road
  await plus(road, '临海蜜橘').tap()
  await arrive('pages/mainPages/login/newlogin')
  await road.logIn(Object.assign(user, { password: '123456' }))
  await arrive(GOODS)
  await plus(road, '临海蜜橘').tap()
  await tap('去结算')
  await see('(共1件商品)')
  await tap('去结算')
  await arrive(CHECKOUT)
  await see(findLeader(shop, 5)!.name)
  // Opened anew, the poster's page undoes no other choice.
  leaders(shop).chosen.set(user.user_id, 6)
  await road.back()
  await arrive(GOODS)
  await road.page.reload()
  await see('临海蜜橘')
  expect(leaders(shop).chosen.get(user.user_id)).toBe(6)
})

test('what lies in the cart stays there when somebody adds to it before it could be read', async () => {
  const user = neighbour('许小满', '13900000043')
  const { sku } = findListing({ shop }, 3001).goods
  sku.push({ ...sku[0], spec_sku_id: '2', goods_price: '36.00' })
  shop.cart.push({ user_id: user.user_id, goods_id: '3001', goods_sku_id: '2', count: 5, cart: 'cgp' })
  const road = await openApp('', { user, stored: { isShowAdvert: '1' } })
  const { page, tap, see, miss, arrive, back } = road
  /** The next requests of this route get lost, or go on after a while. */
  const hold = (route: RegExp, wait: number) =>
    intercept(page, route, async (call) => {
      await page.waitForTimeout(wait)
      return wait ? call.continue() : call.abort()
    })
  await tap('社区团购')
  await see('暂未选择团长！')
  await hold(/Cart\/cartIndex/i, 0)
  const lost = page.waitForEvent('requestfailed')
  await tap('分类')
  await arrive(GOODS)
  await lost
  await hold(/Cart\/cartIndex/i, 1500)
  await plus(road, '临海蜜橘').tap()
  await plus(road, '临海蜜橘').tap()
  await see('￥216.00')
  expect(held(user.user_id)).toEqual([['3001', 6]])

  await tap('去结算')
  await see('(共6件商品)')
  await hold(/Cart\/add/i, 1000)
  await page.getByRole('dialog').getByRole('button', { name: '减少' }).tap()
  await tap('去结算')
  await back()
  await miss('(共6件商品)')
  await page.waitForTimeout(1500)
  await arrive(GOODS)
  expect(held(user.user_id)).toEqual([['3001', 5]])
})

test.each([
  [GOODS, '去结算'],
  ['pages/subPages/cgp/diypage/index', '翠苑的老郑'],
])('%s comes back whole after a lost connection', async (route, words) => {
  const user = neighbour('周小禾', `1390000005${words.length}`)
  shop.cart.push({ user_id: user.user_id, goods_id: '3001', goods_sku_id: '0', count: 1, cart: 'cgp' })
  leaders(shop).chosen.set(user.user_id, 5)
  const road = await openApp('pages/mainPages/user/index', { user })
  await road.see(user.nickName)
  await road.cutConnection()
  await road.page.evaluate((url) => (location.hash = `/${url}`), route)
  await road.see('重新加载')
  await road.mendConnection()
  await road.tap('重新加载')
  await road.see(words)
  await road.see('分类')
})

test('goods go to the leader who stands at the checkout, or are not ordered', async () => {
  const user = neighbour('沈小满', '13900000044')
  const { chosen } = leaders(shop)
  chosen.set(user.user_id, 5)
  shop.cart.push({ user_id: user.user_id, goods_id: '3001', goods_sku_id: '0', count: 1, cart: 'cgp' })
  const { tap, see, arrive, miss } = await openApp(GOODS, { user })
  await tap('去结算')
  await see('(共1件商品)')
  await tap('去结算')
  await arrive(CHECKOUT)
  await see('翠苑的老郑')
  await tap('提交订单')
  await see('支付方式')
  // He opens another leader's link on his computer.
  chosen.set(user.user_id, 6)
  await tap('确认支付')
  await see('订单内容或金额有变化，请核对后再支付')
  await tap('确定')
  await miss('支付方式')
  await see('朝晖花店')
  await tap('提交订单')
  await tap('确认支付')
  await tap('演练：支付成功')
  await see('购买成功')
  expect(shop.orders.filter(({ user_id }) => user_id === user.user_id)).toMatchObject([{ leader: 6 }])
})
