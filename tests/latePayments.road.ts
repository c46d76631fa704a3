import { expect, test } from 'vitest'
import { createAddress } from '../sample/records/purchases.ts'
import { createUser } from '../sample/records/user.ts'
import { member, openApp, shop, type Road } from './browser.ts'
import { fillInLiveRoom } from './liveRoom.ts'
import { reword } from './network.ts'

const RIGHTS = 'pages/subPages/member/active/vip_detail'

let users = 0

const createBuyer = () => {
  users += 1
  const user = createUser({ nickName: '阿棠', mobile: `139000007${String(users).padStart(2, '0')}` })
  shop.users.push(user)
  shop.addresses.push(createAddress({ user_id: user.user_id, default: 1 }))
  return user
}

/** The provider tells the buyer at once, but the back end, also when that asks him, only some seconds later. */
const delayNotice = ({ page }: Road, wait: number) =>
  page.route(/sample\/paid/, async (call) => {
    const address = call.request().url()
    setTimeout(() => fetch(address).catch(() => undefined), wait).unref()
    await call.fulfill({ body: '' })
  })

const payAtProvider = async ({ page, tap }: Road) => {
  await page.locator('[value=wechat]').tap()
  await tap('确认支付')
}

const payByWechat = async (road: Road) => {
  await payAtProvider(road)
  await road.tap('演练：支付成功')
}

const chooseCard = async ({ page, tap }: Road) => {
  await tap('购买')
  await page.getByPlaceholder('请填写姓名').fill('阿棠')
  await page.getByPlaceholder('请填写手机号码').fill('13900000700')
  await tap('确认支付：¥168.00')
}

/** What is bought, where, how far to the ways to pay, and what stands there in the end. */
const PURCHASES: [string, string, (road: Road) => Promise<unknown>, (road: Road) => Promise<unknown>][] = [
  [
    'a travel card',
    `${RIGHTS}2`,
    ({ tap }) => tap('立即购卡'),
    async ({ arrive, see }) => {
      await arrive('pages/subPages/member/active/vip_info')
      await see('拾光会员')
    },
  ],
  [
    'a membership',
    'pages/subPages/member/memberpay/memberpay',
    ({ tap }) => tap('立即续费'),
    async ({ arrive, see, miss }) => {
      await arrive(RIGHTS)
      await see('会员权益')
      await miss('立即体验(')
    },
  ],
  ['a multi-use card', 'pages/subPages/card/index', chooseCard, ({ see }) => see('扫码核销')],
  [
    'a group that is founded',
    'pages/subPages/goods/index/index?goods_id=108',
    async ({ page, tap, arrive }) => {
      await page.getByRole('button', { name: /2人团/ }).last().tap()
      await tap('一个月 4 束')
      await tap('开团')
      await arrive('pages/subPages/flow/checkout')
      await tap('提交订单')
    },
    ({ see }) => see('邀请好友参团'),
  ],
  [
    'a recharge',
    'pages/subPages/balance/detail?classs=2',
    async ({ page, tap, arrive }) => {
      await tap('充值')
      await arrive('pages/subPages/balance/recharge')
      await page.getByPlaceholder('请输入金额').fill('80')
      await tap('立即支付')
    },
    async ({ arrive, see }) => {
      await arrive('pages/subPages/balance/detail')
      await see('+80.00')
    },
  ],
  [
    'a top-up',
    'pages/subPages/phoneBill/index',
    async ({ page, see, tap }) => {
      await page.getByPlaceholder('请输入手机号码').fill('13800138000')
      await see('29.88')
      await tap('立即充值')
    },
    async ({ arrive, see }) => {
      await arrive('pages/subPages/phoneBill/order')
      await see('已付款')
    },
  ],
  ['a live room', 'pages/subPages/liveApply/index', fillInLiveRoom, ({ see }) => see('已付款：80.00元')],
  [
    'an activity card',
    'pages/subPages/activeCard/goodCardDetail?id=403',
    ({ tap }) => tap('立即购买'),
    ({ see }) => see('未绑定'),
  ],
]

test.each(PURCHASES)(
  '%s stands there without a tap once the money has arrived',
  async (what, url, choose, look) => {
    const road = await openApp(url, { user: what === 'a live room' ? member : createBuyer() })
    await delayNotice(road, 7000)
    await choose(road)
    await payByWechat(road)
    await look(road)
  },
)

/** The answers of the list where it will stand, and what its row says. */
test.each([
  ['a multi-use card', 'pages/subPages/card/index', '确认支付：¥168.00', /card\/myCard/, '扫码核销'],
  [
    'an activity card',
    'pages/subPages/activeCard/goodCardDetail?id=403',
    '立即购买',
    /activityCard\/orderList/,
    '未绑定',
  ],
])(
  '%s that the operator sends later is announced, and comes by itself',
  async (what, url, button, list, row) => {
    const buyer = Object.assign(createBuyer(), { balance: '500.00' })
    const road = await openApp(url, { user: buyer })
    const { page, tap, see, miss, back } = road
    let hasCome = false
    await reword(page, list, (sheet: object) => (hasCome ? sheet : { ...sheet, data: [] }))
    if (what === 'a multi-use card') await chooseCard(road)
    else await tap(button)
    await page.locator('[value=balance]').tap()
    await tap('确认支付')
    await see('已支付，卡片稍后到账')
    await back()
    await tap(button)
    await see('上一次支付已经成功')
    await tap('去查看')
    await see('已支付，卡片稍后到账')
    hasCome = true
    await see(row)
    await miss('已支付，卡片稍后到账')
  },
)

test('a card is not sold again without a question while the back end has not heard of the money', async () => {
  const road = await openApp('pages/subPages/card/index', { user: createBuyer() })
  await delayNotice(road, 60_000)
  await chooseCard(road)
  await payByWechat(road)
  await road.see('还没有卡片')
  await road.back()
  await road.tap('确认支付：¥168.00')
  await road.see('上一次支付已经成功')
  await road.tap('去查看')
  await road.arrive('pages/subPages/card/list')
})

test('whoever has paid waits a little for the back end, and finds what he has bought', async () => {
  const road = await openApp('pages/subPages/card/index', { user: createBuyer() })
  await road.page.route(/selfCheckOrder/, async (call) => {
    await road.page.waitForTimeout(3000)
    await call.continue()
  })
  await chooseCard(road)
  await payByWechat(road)
  await road.see('支付确认中')
  await road.arrive('pages/subPages/card/list')
  await road.see('扫码核销')
  expect(await road.page.getByText('还没有卡片').count()).toBe(0)
})

test('whoever buys once more is asked only about the same thing, and only until the back end knows', async () => {
  const road = await openApp('pages/subPages/phoneBill/index', { user: createBuyer() })
  const { page, see, tap, back, arrive } = road
  const ORDERS = 'pages/subPages/phoneBill/order'
  const topUp = async (mobile: string) => {
    await page.getByPlaceholder('请输入手机号码').fill(mobile)
    await see('29.88')
    await tap('立即充值')
  }
  const payAndReturn = async () => {
    await payByWechat(road)
    await arrive(ORDERS)
    await back()
  }
  await topUp('13800138000')
  await payAndReturn()
  await topUp('13800138000')
  await see('支付方式')
  await delayNotice(road, 60_000)
  await payAndReturn()
  await topUp('13800138001')
  await see('支付方式')
  await back()
  await topUp('13800138000')
  await see('上一次支付已经成功')
})

test('where a browser has no provider, people read why, and what they can do', async () => {
  const road = await openApp('pages/subPages/goods/index/index?goods_id=124', { user: createBuyer() })
  const { page, see, tap, arrive } = road
  await page.route(/order\/buyNow/, async (call) => {
    const response = await call.fetch()
    await call.fulfill({ response, body: (await response.text()).replace('"rehearsal":true,', '') })
  })
  await tap('立即购买')
  await arrive('pages/subPages/flow/checkout')
  await tap('提交订单')
  await payAtProvider(road)
  await see('浏览器中无法使用微信或支付宝支付，请在手机 App 中支付，或改用其他方式（如有）')
  await tap('确定')
  await arrive('pages/mainPages/order/index')
})
