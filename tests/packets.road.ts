import { expect, test } from 'vitest'
import { HOUR } from '../sample/clock.ts'
import { couponsOf } from '../sample/records/coupons.ts'
import { createUser } from '../sample/records/user.ts'
import { ACTIVITIES, openGroup, packetGroups } from '../sample/themes/packets.ts'
import { member, openApp, shop } from './browser.ts'
import { loseAnswer, sleep } from './network.ts'

const PAGE = 'pages/subPages/bonus/index'

const packetsOf = (user: typeof member) => couponsOf(shop, user).filter(({ name }) => name === '好友红包')

test('one opens a group and shares it, a friend joins by the link, and both take their packet', async () => {
  const friend = createUser({ mobile: '13800000009', nickName: '阿芷' })
  shop.users.push(friend)
  const first = await openApp(`${PAGE}?active_id=1`, { user: member })
  await first.page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const start = first.page.getByRole('button', { name: '立即领取' })
  await start.evaluate((button: HTMLElement) => (button.click(), button.click()))
  await first.see('您已获得一个优惠礼包')
  expect(packetGroups(shop).groups).toHaveLength(1)
  await first.tap('邀请好友一起领取')
  await first.see('链接已复制')
  await first.miss('您已获得一个优惠礼包')
  const link = await first.page.evaluate(() => navigator.clipboard.readText())
  expect(link).toContain(`bonus_id=${packetGroups(shop).groups[0].id}`)

  const second = await openApp(link.slice(link.indexOf('#/') + 2), { user: friend })
  await second.tap('立即领取礼包')
  // Closed by mistake: the sentence on the page brings the packet back.
  await second.page.getByRole('button', { name: '关闭' }).tap()
  await second.tap('恭喜您，好友已集齐，立即领取吧！')
  await second.see('好友已集齐，立即领取吧！')
  // The back end hands it out, and its answer gets lost.
  const taking = (url: URL) => url.href.includes('userReceiveRedEnvelopes')
  await loseAnswer(second.page, taking)
  await second.tap('立即领取')
  await second.see('没有收到结果，页面已更新')
  await second.see('恭喜，已成功获得')
  await second.miss('好友已集齐')
  expect(packetsOf(friend)).toHaveLength(1)

  await first.page.reload()
  await first.tap('立即领取')
  await first.see('恭喜，已成功获得')
  await first.miss('好友已集齐')
  expect(packetsOf(member)).toHaveLength(1)
  await first.tap('立即使用')
  await first.arrive('pages/mainPages/user/coupon/receive')
  await first.see('好友红包')
})

test('a group whose time runs out closes itself, and not the one of the link', async () => {
  openGroup(shop, ACTIVITIES[1], member)
  const [group] = packetGroups(shop).groups
  const host = createUser({ mobile: '13800000010' })
  shop.users.push(host)
  const { tap, see, page } = await openApp(`${PAGE}?bonus_id=${group.id}`, { user: host })
  await see('还差2人即可瓜分')
  await tap('瓜分新优惠')
  await see('您已获得一个优惠礼包')
  const own = packetGroups(shop).groups[0]
  await page.getByRole('button', { name: '关闭' }).tap()
  const closing = page.waitForRequest((request) => request.url().includes('close=1'))
  // The phone has slept until the end.
  await sleep(page, 25 * HOUR)
  expect((await closing).url()).toContain(`active_id=${own.activity.id}`)
  await see('活动已结束')
})
