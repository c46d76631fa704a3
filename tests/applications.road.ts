import { expect, test } from 'vitest'
import { now } from '../sample/clock.ts'
import { leaderDesk } from '../sample/records/leaderDesk.ts'
import { createUser } from '../sample/records/user.ts'
import { dealerApplications } from '../sample/themes/dealerApplications.ts'
import { merchantApplications } from '../sample/themes/merchantApplications.ts'
import { openApp, shop } from './browser.ts'
import { comeBack } from './network.ts'

const user = createUser({ nickName: '何小禾', mobile: '13900007701' })
shop.users.push(user)
const { user_id } = user

const dealer = { user_id, name: '何小禾', status: 10, reason: '', at: now() }
dealerApplications(shop).all.unshift(dealer)

const region = { region: '浙江省,杭州市,西湖区', code: '330000000,330100000,330106000' }
const merchant = { id: 9, user_id, status: 1, sent: now(), reason: '', image: '', merchantImage: [] }
merchantApplications(shop).unshift({ ...merchant, ...region, merchantName: '小禾花店' })

const [province_id, city_id, region_id] = region.code.split(',')
const form = {
  user_name: '何小禾',
  phone: user.mobile,
  detail: '学院路 60 号',
  community: '翠苑一区',
  province_id,
  city_id,
  region_id,
}
const leader = { user_id, status: 3, reason: '', at: now(), form }
leaderDesk(shop).applications.unshift(leader)

test.each([
  [
    'dealer/apply/apply',
    '等待审核',
    () => Object.assign(dealer, { status: 30, reason: '资料不全' }),
    '驳回原因:资料不全',
  ],
  [
    'merchant/enter/enter',
    '提交审核中...',
    () => (merchantApplications(shop)[0].status = 2),
    '恭喜您，入驻成功',
  ],
  ['cgp/regimental/regimental', '审核中...', () => (leader.status = 4), '申请未通过'],
])(
  '%s tells at once how it stands, and the decision when its applicant comes back',
  async (path, waiting, decide, decision) => {
    const { page, see } = await openApp(`pages/subPages/${path}`, { user })
    // It comes last on a slow line.
    await page.route(/getRegionList/, () => undefined)
    await page.reload()
    await see(waiting)
    decide()
    await comeBack(page)
    await see(decision)
    expect(await page.getByText(waiting).count()).toBe(0)
  },
)

test('whoever has applied anew reads the decision when he comes back, not that he has applied', async () => {
  const [own] = merchantApplications(shop)
  Object.assign(own, {
    status: 3,
    reason: '请写到门牌号',
    userName: '何小禾',
    merchantMobile: user.mobile,
    detailadress: '学院路 60 号',
  })
  const { tap, see, miss, page } = await openApp('pages/subPages/merchant/enter/enter', { user })
  await tap('修改申请信息')
  await see('驳回原因：请写到门牌号')
  await tap('我已阅读并同意《商家入驻相关条款》')
  await tap('立即申请')
  await tap('确定')
  await see('提交成功')
  merchantApplications(shop)[0].status = 3
  await comeBack(page)
  await see('很抱歉，申请未通过')
  await miss('提交成功')
})
