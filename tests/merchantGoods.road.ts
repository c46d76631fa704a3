import { expect, test } from 'vitest'
import { createGoods } from '../sample/records/goods.ts'
import { backOffice } from '../sample/themes/backOffice.ts'
import { memory } from '../sample/themes/merchantGoods.ts'
import { member, openApp, shop, type Road } from './browser'
import { fillInLiveRoom } from './liveRoom.ts'
import { intercept, loseAnswer } from './network.ts'

const GOODS = 'pages/subPages/goodsManage/index'
const LIVE = 'pages/subPages/liveApply/index'

test('a live room whose payment gets no answer is paid once in the end', async () => {
  const road = await openApp('', { user: member })
  const { page, see, tap } = road
  await see('整点秒杀')
  // Without a price nothing is filed: a tap asks for it first.
  await road.cutConnection()
  await page.evaluate((route) => (location.hash = `#/${route}`), LIVE)
  await see('暂无')
  await road.mendConnection()
  await tap('提交申请')
  await fillInLiveRoom(road)
  await page.locator('[value=balance]').tap()
  const before = Number(member.balance)
  await loseAnswer(page, /liveApplyDoOrder/, Infinity)
  await tap('确认支付')
  await see('以免重复支付')
  await tap('确定')
  await page.unroute(/liveApplyDoOrder/)
  // Sooner the back end would take it for the same payment.
  await page.waitForTimeout(3000)

  await tap('支付80.00元并提交申请')
  await see('上一次没有收到结果，申请可能已经提交或付款')
  await tap('再次提交')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await see('该申请已付款')
  await tap('去查看')
  await see('已付款：80.00元')
  expect(memory(shop).rooms).toHaveLength(1)
  expect(Number(member.balance)).toBe(before - 80)
})

test('a live room is filed once though its payment is called off at first, and the next can be paid', async () => {
  const { rooms } = memory(shop)
  const before = rooms.length
  const road = await openApp(LIVE, { user: member })
  const { page, see, tap, arrive } = road
  await fillInLiveRoom(road)
  await tap('确认支付')
  await tap('演练：取消支付')
  await tap('支付80.00元并提交申请')
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/liveApply/applyrecord')
  expect(rooms).toHaveLength(before + 1)
  await page.evaluate((route) => (location.hash = `#/${route}`), LIVE)
  await arrive(LIVE)
  await fillInLiveRoom(road)
  await see('支付方式¥80.00')
})

test('a live room that has become dearer under the payment sheet is filed anew for what it costs now', async () => {
  const road = await openApp(LIVE, { user: member })
  const { page, see, tap } = road
  await fillInLiveRoom(road)
  await see('支付方式¥80.00')
  await page.route(/getSomeInfo/, async (call) => {
    const response = await call.fetch()
    await call.fulfill({ response, body: (await response.text()).replace('50.00', '70.00') })
  })
  await tap('确认支付')
  await see('金额有变化')
  await tap('确定')
  const filed = page.waitForRequest(/liveRoomApplySave/)
  await tap('支付100.00元并提交申请')
  await filed
  await see('支付方式¥100.00')
})

test('a live room is asked for by the merchant that was picked, and by no other once he is gone', async () => {
  const { posts } = backOffice(shop)
  const own = posts.filter(({ user_id: id }) => id === member.user_id)
  for (const post of own) post.type = 1
  const { id, name } = shop.businesses.find((one) => one.id === own[1].bus_id)!
  const road = await openApp(LIVE, { user: member })
  const { page, see, miss, tap, back } = road
  const { rooms } = memory(shop)
  await tap('店铺信息')
  await tap(name)
  posts.reverse()
  await fillInLiveRoom(road)
  await see('支付方式¥80.00')
  expect(rooms[0].bus_id).toBe(id)
  await back()
  await miss('支付方式¥80.00')

  own[1].type = 0
  const submit = '支付80.00元并提交申请'
  await page.getByPlaceholder('填写', { exact: true }).fill('林满')
  await tap(submit)
  await see('内容有变化，请核对后再提交')
  await tap('确定')
  await see('原来所选的已不能选择，请重新选择')
  await tap('店铺信息')
  await tap('山茶与海')
  await tap(submit)
  await see('支付方式¥80.00')
  expect(rooms.slice(0, 2).map(({ bus_id }) => bus_id)).toEqual([own[0].bus_id, id])
})

test('goods keep their stores and categories while a picture is added whose upload fails at first', async () => {
  const { goods } = shop.goods.find((one) => one.goods.goods_id === 3) ?? shop.goods[0]
  const road = await openApp(`${GOODS}?bus_id=2&store_id=-1`, { user: member })
  const { page, see, tap } = road
  await page.getByPlaceholder('搜索商品').fill('龙井')
  await page.keyboard.press('Enter')
  // Only the first of its sizes has its figures here.
  await see('中杯 热')
  await tap(goods.goods_name)
  await see('其他规格的价格和库存不变')
  await see('中杯 热')
  await see('咖啡甜品')
  await tap('商品分类')
  await tap('花束')
  await tap('绿植')
  await tap('确定')
  await road.miss('确定')
  await see('咖啡甜品,花束,绿植')
  // Whoever only looks changes nothing.
  await tap('门店')
  await see('全选')
  await road.back()
  await road.miss('全选')
  await page.getByLabel('商品名称').fill('桂花龙井拿铁 冬日版')
  await page.getByLabel('售卖价格').fill('19.5')
  await tap('商品卖点')
  await page.getByPlaceholder('请输入商品卖点').fill('')
  await tap('确定')
  await road.miss('确定')

  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加图片' }).tap()
  await (await chooser).setFiles({ name: 'new.png', mimeType: 'image/png', buffer: Buffer.from('new') })
  await road.answer('upload/image', { code: 0, msg: '图片服务繁忙' })
  await tap('保存')
  await tap('确定')
  await see('图片服务繁忙')
  await tap('确定')
  await road.mendConnection()
  await tap('保存')
  await tap('确定')
  await road.arrive(GOODS)
  await tap('桂花龙井拿铁 冬日版')
  await see('湖滨店,城西店')
  await see('咖啡甜品,花束,绿植')
  expect(goods.selling_point).toBe('')
  expect(goods.image.map(({ file_path: path }) => /uploads/.test(path))).toEqual([true, false, false])
  expect(goods.sku.map(({ goods_price: price }) => price)).toEqual([
    '19.50',
    '18.00',
    '18.00',
    '22.00',
    '22.00',
    '22.00',
  ])

  await page.goto('/#/pages/subPages/goods/index/index?goods_id=3')
  await see('桂花龙井拿铁 冬日版')
})

const fillInGoods = async ({ page, tap, miss }: Road, name: string) => {
  await tap('商品类型')
  await tap('饭店商品')
  await page.getByLabel('商品名称').fill(name)
  await tap('商品分类')
  await tap('咖啡甜品')
  await tap('确定')
  await miss('确定')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加图片' }).tap()
  await (await chooser).setFiles({ name: 'tea.png', mimeType: 'image/png', buffer: Buffer.from('tea') })
  for (const [label, figure] of Object.entries({ 售卖价格: '128', 市场价: '168', 商品库存: '20' })) {
    await page.getByLabel(label).fill(figure)
  }
  await tap('门店')
  await tap('全选')
  await tap('确定')
  await miss('确定')
}

test('a new item whose answer got lost is found in the list, not saved twice', async () => {
  const road = await openApp(`${GOODS}?bus_id=2&store_id=-1`, { user: member })
  const { page, see, tap } = road
  const before = shop.goods.length
  await tap('上传商品')
  await fillInGoods(road, '跨年双人下午茶')
  await loseAnswer(page, /addGoods/, Infinity)
  await tap('保存')
  await tap('确定')
  await see(/商品可能已经上传/)
  await tap('去查看')
  await see('跨年双人下午茶')
  expect(shop.goods).toHaveLength(before + 1)
})

test('a new item whose form is left while its picture uploads comes into the list, and is not made twice unasked', async () => {
  const road = await openApp(`${GOODS}?bus_id=2&store_id=-1`, { user: member })
  const { page, see, tap, arrive, back } = road
  const before = shop.goods.length
  const saveAndLeave = async (name: string) => {
    await tap('上传商品')
    await fillInGoods(road, name)
    let upload = () => {}
    const isLeft = new Promise<void>((resolve) => (upload = resolve))
    await intercept(page, /upload\/image/, (call) => isLeft.then(() => call.continue()))
    const leaves = page.waitForRequest(/upload\/image/)
    await tap('保存')
    await tap('确定')
    await leaves
    await back()
    await arrive(GOODS)
    upload()
  }
  await saveAndLeave('围炉煮茶')
  await see('围炉煮茶')
  await tap('上传商品')
  await fillInGoods(road, '围炉煮茶')
  await tap('保存')
  await see(/上一次提交已经成功/)
  await tap('去查看')
  await arrive(GOODS)
  await back()
  await arrive('pages/subPages/goodsManage/edit')
  await back()
  await arrive(GOODS)

  await loseAnswer(page, /addGoods/)
  await saveAndLeave('山野下午茶')
  await see(/商品可能已经上传，请先查看/)
  await see('山野下午茶')
  expect(shop.goods).toHaveLength(before + 2)
})

test('sold-out goods that a colleague restocks stay, and goods far down the list go though customers buy them', async () => {
  const add = (goods_name: string) => {
    const goods = createGoods({ bus_id: 2, goods_name, goods_price: '10.00' })
    shop.goods.push({ goods, more: {} })
    return goods
  }
  const [tart, cake] = ['焦糖蛋挞', '抹茶千层'].map(add)
  for (let number = 1; number <= 25; number += 1) add(`手冲咖啡豆 ${number} 号`)
  for (const sku of tart.sku) sku.stock_num = 0
  const road = await openApp(`${GOODS}?bus_id=2&store_id=-1`, { user: member })
  const { page, see, tap, miss } = road
  const cardOf = (name: string) => page.getByRole('article').filter({ hasText: name })
  await tap('已售空')
  await miss('抹茶千层')
  await cardOf(tart.goods_name).getByLabel('更多').tap()
  for (const sku of tart.sku) sku.stock_num = 30
  await tap('删除')
  await see('内容有变化，请核对后再提交')
  await tap('确定')
  await miss(tart.goods_name)
  expect(tart.goods_status).toBe(10)

  await tap('出售中')
  await see('手冲咖啡豆 25 号')
  await page.locator('.list-state').scrollIntoViewIfNeeded()
  await cardOf(cake.goods_name).getByLabel('更多').tap()
  cake.sku[0].stock_num = 3
  cake.goods_sales = 99
  // With these it moves to another page of the list.
  for (let number = 26; number <= 47; number += 1) add(`手冲咖啡豆 ${number} 号`)
  await road.cutConnection()
  await tap('删除')
  await see('暂时连不上服务')
  await road.mendConnection()
  await tap('删除')
  await see('删除成功')
  await miss(cake.goods_name)
  expect(cake.goods_status).toBe(30)
})
