import { beforeEach, expect, test } from 'vitest'
import { promotedGoods } from '../sample/records/dealers.ts'
import { favourites } from '../sample/themes/partner.ts'
import { goodsCollections } from '../sample/themes/posters.ts'
import { member, openApp, shop } from './browser.ts'
import { loseAnswer } from './network.ts'

beforeEach(() => {
  member.dealer_user = 1
})

test('a partner deletes some favourites, and makes a poster of others that leads to them', async () => {
  const ids = promotedGoods(shop).map(({ goods_id: id }) => Number(id))
  favourites(shop).set(member.user_id, new Set(ids.slice(0, 12)))
  const names = promotedGoods(shop).map(({ goods_name: name }) => name)
  const road = await openApp('pages/subPages/partner/index', { user: member })
  const { page, see, tap } = road
  await tap('我的收藏')
  await see(names[0])
  await tap('管理')
  await road.translate()
  for (const name of names.slice(0, 8)) await tap(name)
  await tap(names[8])
  await see('最多选择8项')
  await see('全选(8/12)')
  const search = page.getByPlaceholder('搜索商品')
  await search.fill(names[0])
  await search.press('Enter')
  await see('全选(8/1)')
  await tap('删除')
  await see('确认删除8个商品，其中7个不在当前列表')
  await tap('取消')
  await search.fill('')
  await search.press('Enter')
  await see('全选(8/12)')
  await tap('删除')
  await see('确认删除8个商品')
  await tap('确定')
  await see('删除成功')
  await see('全选(0/4)')
  expect(favourites(shop).get(member.user_id)).toEqual(new Set(ids.slice(8, 12)))

  await tap('制作集合海报')
  await tap('选择海报模板')
  await see('请先选择商品')
  for (const name of names.slice(8, 10)) await tap(name)
  await tap('选择海报模板')
  const looks = page.getByRole('radiogroup', { name: '海报模板' })
  await looks.waitFor()
  const confirm = page.getByRole('dialog').getByRole('button', { name: '选择海报模板' })
  await confirm.tap()
  await see('请先选择模板')
  await looks.getByRole('radio').first().tap()
  await confirm.tap()
  await see('保存海报')
  await expect.poll(() => goodsCollections(shop)).toEqual([ids.slice(8, 10)])
  await page.locator('.share-sheet.is-open .cancel').tap()
  await search.fill(names[10])
  await search.press('Enter')
  await see('海报素材(2/1)')
  await tap(names[10])
  await tap('选择海报模板')
  await see('已选商品中有2个不在当前列表，是否去掉？')
  await tap('去掉')
  await looks.waitFor()
  await confirm.tap()
  await expect.poll(() => goodsCollections(shop)[1]).toEqual([ids[10]])

  await page.goto('/#/pages/subPages/partner/posterGoods?scene=id%3D1')
  await see(names[9])
  await tap(names[8])
  await road.arrive('pages/subPages/goods/index/index')
})

test('the goods are those of the tab that was tapped last, and fresh figures are counted once', async () => {
  const road = await openApp('pages/subPages/partner/index', { user: member })
  const { page, see } = road
  await see('赚¥')
  const asked: URLSearchParams[] = []
  page.on('request', (request) => {
    if (/getList|getDistributor/.test(request.url())) asked.push(new URLSearchParams(request.url()))
  })
  await page.getByRole('tablist').evaluate((tabs) => {
    for (const name of ['佣金', '酒店', '鲜花'])
      [...tabs.querySelectorAll('button')].find((tab) => tab.textContent?.includes(name))!.click()
  })
  await page.getByRole('group', { name: '排序' }).getByText('销量').tap()
  const flowers = promotedGoods(shop).filter(({ goods_category: all }) =>
    all?.some(({ category_id: id }) => String(id).startsWith('5')),
  )
  await see(flowers[0].goods_name)
  expect(asked.map((query) => query.get('category_id'))).not.toContain('2')
  expect(asked.at(-1)?.get('total_sales')).toBe('desc')

  asked.length = 0
  const refresh = page.getByRole('button', { name: '点击刷新' })
  await refresh.evaluate((button: HTMLElement) => [button.click(), button.click(), button.click()])
  await see('刷新成功')
  expect(asked.map((query) => query.get('is_refresh'))).toEqual(['1'])
})

test('the star of a favourite tells what has become of it, also when the answer got lost', async () => {
  favourites(shop).delete(member.user_id)
  const { page } = await openApp('pages/subPages/partner/source', { user: member })
  const star = page.getByRole('button', { name: '收藏' }).first()
  await loseAnswer(page, /userCollection/)
  await star.tap()
  await expect.poll(() => star.getAttribute('aria-pressed')).toBe('true')
  expect(favourites(shop).get(member.user_id)?.size).toBe(1)
})
