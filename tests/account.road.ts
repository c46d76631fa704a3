import { expect, test } from 'vitest'
import { createUser } from '../sample/records/user.ts'
import { member, openApp, PLAYED_PHONE, shop, type Road } from './browser'

const HOME = 'pages/mainPages/index/index'
const CENTRE = 'pages/mainPages/user/index'
const SETTING = 'pages/mainPages/user/setting'
const GOODS = 'pages/subPages/goods/index/index?goods_id=1'

const logIn = async (road: Road, user = member) => {
  await road.tap('立即登录')
  await road.logIn(user)
  await road.arrive(CENTRE)
}

const picture = {
  name: 'me.gif',
  mimeType: 'image/gif',
  buffer: Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64'),
}

test('a new picture, name and birthday are kept once, though the first attempt is lost', async () => {
  shop.asksPosition = true
  const road = await openApp(CENTRE)
  const { page, tap, see, arrive } = road
  await logIn(road)
  await see('林小满')
  await page.getByRole('button', { name: '修改资料' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '更换头像' }).tap()
  await (await chooser).setFiles(picture)
  await page.locator('img.avatar[src*=uploads]').waitFor()
  await page.getByPlaceholder('请输入昵称').fill('小满爱喝茶')
  await page.getByRole('button', { name: /生日/ }).tap()
  await tap('确定')
  await see('1990-01-01')

  await road.cutConnection()
  await tap('确定修改')
  await see('暂时连不上服务，请稍后再试')
  await road.mendConnection()
  const saves: string[] = []
  page.on('request', (request) => {
    if (request.url().includes('saveUserMaterial')) saves.push(request.postData() ?? '')
  })
  await page.getByRole('button', { name: '确定修改' }).dblclick()
  await see('修改成功')
  await tap('确定')
  await arrive(CENTRE)
  await see('小满爱喝茶')
  await page.locator('.user-header img[src*=uploads]').waitFor()
  expect(saves).toHaveLength(1)
  expect(member.birthday).toBe(Date.parse('1990-01-01T00:00:00+08:00') / 1000)
})

test('after a login on the way the profile shows the recorded birthday, which can not be chosen again', async () => {
  const may = Date.parse('1990-05-01T00:00:00+08:00') / 1000
  member.birthday = may
  const road = await openApp('pages/mainPages/user/setUserInfo')
  await road.slowDown(500)
  await road.logIn(member)
  await road.see('1990-05-01')
  expect(await road.page.getByPlaceholder('请输入昵称').inputValue()).toBe(member.nickName)
  await road.tap('确定修改')
  await road.see('修改成功')
  expect(member.birthday).toBe(may)
})

test('a name is not taken away, and one that was changed on another phone stays', async () => {
  const user = createUser({ mobile: '13900000007', nickName: '阿遥' })
  shop.users.push(user)
  const { page, tap, see } = await openApp('pages/mainPages/user/setUserInfo', { user })
  const name = page.getByPlaceholder('请输入昵称')
  await name.fill(' ')
  await tap('确定修改')
  await see(/^请输入昵称$/)
  await tap('确定')
  await name.fill('阿遥')
  await page.getByRole('button', { name: /生日/ }).tap()
  await tap('确定')
  user.nickName = '远山'
  await tap('确定修改')
  await see('修改成功')
  expect([user.nickName, Boolean(user.birthday)]).toEqual(['远山', true])
})

test('a form that is opened again at once has the new name', async () => {
  const road = await openApp(CENTRE, { user: member })
  const { page, tap, see, arrive } = road
  const name = page.getByPlaceholder('请输入昵称')
  const edit = page.getByRole('button', { name: '修改资料' })
  await edit.tap()
  await name.fill('小满')
  await tap('确定修改')
  await see('修改成功')
  await road.slowDown(1500)
  await tap('确定')
  await arrive(CENTRE)
  await edit.tap()
  await name.waitFor()
  expect(await name.inputValue()).toBe('小满')
})

test('the whole app follows to another city, and no position takes it back', async () => {
  const road = await openApp('pages/subPages/address/aid', { user: member })
  const { page, tap, see, miss, arrive } = road
  await page.getByPlaceholder('输入城市名或拼音查询').fill('宁')
  await tap('搜索')
  await see('目前搜索的城市')
  await page.getByRole('button', { name: '清空' }).tap()
  await see('热门城市')
  // The lower edge of a letter is still its own.
  await page.getByRole('button', { name: 'S', exact: true }).tap({ position: { x: 10, y: 19 } })
  await page.getByRole('button', { name: 'A', exact: true }).tap()
  await tap('安庆')
  await see('没有指定select_aid')
  await tap('确定')
  await tap('宁波')
  await arrive(HOME)
  await see('宁波好去处')
  const located = page.waitForResponse(/aidTip/)
  await tap('购物车')
  await tap('首页')
  await located
  await see('宁波')
  await miss('杭州')
})

test('a purchase that asks for the real name goes on once it is verified', async () => {
  shop.wantsRealNames = true
  const road = await openApp(GOODS, { user: member })
  const { page, tap, see, arrive } = road
  await tap('立即购买')
  await arrive('pages/subPages/flow/checkout')
  await tap('提交订单')
  await tap('立即认证')
  await arrive('pages/subPages/withdraw/apply/authentication')
  await page.getByPlaceholder('请输入姓名').last().fill('林小满')
  const type = async (number: string) => {
    await page.getByRole('button', { name: /身份证号/ }).tap()
    for (const key of number) await page.locator('.van-key').getByText(key, { exact: true }).tap()
    await tap('完成')
  }
  await type('110101199003071')
  await tap('提交审核')
  await see('姓名与身份证号不一致，请核对后重试')
  await tap('确定')
  await type('09X')
  await tap('提交审核')
  await see('恭喜您！认证成功！')
  await tap('返回')
  await arrive('pages/subPages/flow/checkout')
  await tap('提交订单')
  await see('确认支付')
  shop.wantsRealNames = false
})

test('nothing of a closed account is left for the next person, and its owner can take it back', async () => {
  const dealer = createUser({ mobile: '13900000005', password: 'secret1', nickName: '周到', dealer_user: 1 })
  const next = createUser({ mobile: '13900000006', password: 'secret1', nickName: '许诺' })
  shop.users.push(dealer, next)
  const road = await openApp(CENTRE, { user: dealer })
  const { page, tap, see, miss, arrive } = road
  await see('可提现金额(元)')
  await page.getByRole('button', { name: '设置' }).tap()
  await tap('注销账号')
  await page.getByRole('checkbox').tap()
  await tap('确认注销')
  await tap('确定')
  await arrive(CENTRE)
  await see('你已注销此平台账号,当前服务不可用,如需继续使用服务请重新激活账号')
  await tap('暂不激活')

  const changeTo = async (user: typeof dealer) => {
    await page.getByRole('button', { name: '设置' }).tap()
    await tap('退出登录')
    await road.logIn(user)
    await arrive(SETTING)
    await road.back()
    await arrive(CENTRE)
    await see(user.nickName)
  }
  await changeTo(next)
  await miss('你已注销')
  await miss('可提现金额(元)')
  await miss('推广钱包')
  await changeTo(dealer)
  await tap('重新激活')
  await see('账号激活成功')
  await see('可提现金额(元)')
  expect(dealer.status).toBe(1)
})

test('a compulsory update that fails says so, and comes back with the next start; a browser hears nothing of it', async () => {
  const road = await openApp()
  const { page, tap, see, arrive } = road
  const app = { version_no: '9.0.0', description: '修复付款问题', is_force_update: 1, is_wget: 1 }
  const file_path = `${new URL(page.url()).origin}/missing.zip`
  await road.answer('Setting/appVersion', { code: 1, data: { app: { ...app, file_path } } })
  await page.reload()
  await see('片儿川面')
  // The app asks once its first page stands.
  await page.waitForTimeout(2000)
  expect(await page.getByText('发现新版本').count()).toBe(0)

  await page.addInitScript({ content: PLAYED_PHONE })
  await page.reload()
  await tap('同意')
  await see('发现新版本')
  await road.back()
  await tap('确定')
  await arrive('pages/mainPages/user/update')
  await see('下载失败，请检查网络')
  expect(await page.getByRole('button', { name: '返回' }).count()).toBe(0)
  await page.reload()
  await see('发现新版本')
})

test('a prepared link logs nobody in to an account that is not his', async () => {
  const { page, arrive } = await openApp('pages/mainPages/login/openLogin?i=9&token=road-1001')
  await arrive('pages/mainPages/login/newlogin')
  const stored = await page.evaluate(() => ['token', 'uniacid'].map((key) => localStorage[`tovalen.${key}`]))
  expect(stored).toEqual([undefined, undefined])
})
