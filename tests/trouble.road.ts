import { test } from 'vitest'
import { member, openApp, type Road } from './browser'

const HOME = 'pages/mainPages/index/index'
const GOODS = 'pages/subPages/goods/index/index'
const NOODLES = '片儿川面 + 卤蛋 单人午餐'

/** Closes whatever dialog tells of the trouble, whenever it comes. */
const closeDialogs = async ({ page }: Road) => {
  const confirm = page.getByRole('dialog').getByText('确定')
  await page.addLocatorHandler(confirm, () => confirm.tap())
}

test.each([
  ['is out of reach', (road: Road) => road.cutConnection()],
  ['is overloaded', (road: Road) => road.answer('*', '503 Service Temporarily Unavailable', 503)],
  ['never answers', (road: Road) => road.slowDown(600_000)],
  ['answers with nonsense', (road: Road) => road.answer('*', '{"code":1,"data":"abc"}')],
])('the app reacts to every tap while the back end %s', async (_, breakDown) => {
  const road = await openApp()
  const { page, tap, arrive, see } = road
  await page.getByRole('button', { name: '关闭' }).tap()
  await see(NOODLES)
  await closeDialogs(road)
  await breakDown(road)

  const goBack = () =>
    page.locator('.page-frame:not([inert])').getByRole('button', { name: '返回' }).last().tap()
  await tap(NOODLES)
  await arrive(GOODS)
  await goBack()
  await arrive(HOME)
  await tap('订单')
  await arrive('pages/mainPages/order/index')
  await tap('首页')
  await arrive(HOME)

  await road.mendConnection()
  await page.reload()
  await see(NOODLES)
  // What a page makes of nonsense may fail, as long as the way on stays open.
  road.errors.length = 0
})

test.each([
  ['order/buyNow', 'flow/checkout?goods_id=1&goods_sku_id=1'],
  ['cart/lists', 'flow/index?type=20'],
  ['user.order/detail', 'order/detail?order_id=1'],
  ['address/detail', 'address/detail?address_id=1'],
])('an empty answer of %s can be asked for again', async (route, page) => {
  const { answer, page: screen, see } = await openApp('', { user: member })
  for (const data of [null, []]) {
    await answer(route, { code: 1, data })
    await screen.goto(`/#/pages/subPages/${page}`)
    await screen.reload()
    await see('重新加载')
  }
})

test('figures that have not arrived are not told as 0', async () => {
  const { page, see, miss, arrive, cutConnection } = await openApp('', { user: member })
  await see(NOODLES)
  await cutConnection()
  for (const route of [
    'couponCenter/myList',
    'withdraw/list/list',
    'cgp/details/details',
    'salesman/index',
  ]) {
    await page.goto(`/#/pages/subPages/${route}`)
    await arrive(`pages/subPages/${route}`)
    await see('没有加载出来')
    await miss(/0|您有/)
  }
})
