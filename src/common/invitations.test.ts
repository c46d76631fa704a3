import { beforeEach, expect, test, vi } from 'vitest'
import type { PageRoute } from '@/config/pageTable'
import { parseRoute } from '@/platform/routes'
import { store } from '@/store'
import { followLink, withInviter } from './invitations'
import { enterUser, getRefereId, logOut, updateUserInfo } from './login'

beforeEach(() => {
  vi.stubGlobal('fetch', async () => new Response('{"code":1}'))
  store.commit('saveRefereeId', '')
})

test.each<[PageRoute, options: string, inviter: string]>([
  ['pages/subPages/goods/index/index', 'scene=a%3D7%26b%3D12', '12'],
  ['pages/subPages/groups/index/index', 'scene=a%3D7%26b%3D12', '12'],
  ['pages/subPages/drawlotter/index/index', 'scene=a%3D7%26b%3D12%26d%3D3', '12'],
  ['pages/subPages/dealer/index/goods', 'scene=b%3D12', '12'],
  ['pages/subPages/member/memberpay/memberpay', 'scene=b%3D12', '12'],
  ['pages/subPages/card/index', 'scene=a%3D12', '12'],
  ['pages/subPages/card/createOrder', 'scene=s%3D1%26c%3D2%26a%3D12', '12'],
  ['pages/subPages/phoneBill/index', 'scene=a%3D12', '12'],
  ['pages/subPages/dealer/apply/apply', 'scene=referee_id%3D12', '12'],
  ['pages/subPages/makingFestival/index', 'theme_festival_id=1&referee_id=12', '12'],
  // A stranger has shared it, or a broken page.
  ['pages/subPages/goods/index/index', 'goods_id=1&referee_id=0', ''],
  ['pages/subPages/goods/index/index', 'goods_id=1&referee_id=undefined', ''],
  // The same letters name a merchant, a salesman, a bill, an entrant.
  ['pages/subPages/shopDetail/shopDetail', 'scene=s%3D1%26b%3D2', ''],
  ['pages/subPages/merchant/enter/enter', 'scene=a%3D5', ''],
  ['pages/subPages/payOnline/index', 'scene=a%3D5', ''],
  ['pages/subPages/fabulous/index', 'scene=a%3D1%26b%3D5', ''],
  ['pages/subPages/fabulous/index', 'praise_id=1&referee_id=5', ''],
])('whoever opens %s with %s was invited by %j', (route, options, inviter) => {
  followLink(parseRoute(`${route}?${options}`))
  expect(getRefereId()).toBe(inviter)
})

test('whoever applies as a distributor stays with the one who has invited him first', () => {
  const apply = (id: number) => followLink(parseRoute(`pages/subPages/dealer/apply/apply?referee_id=${id}`))
  apply(12)
  apply(34)
  expect(getRefereId()).toBe('12')
})

test('whoever shares after his login has run out is still the sender; once he has logged out, nobody is', async () => {
  enterUser('token', { user_id: 8 })
  // The back end knows nobody by this token any more.
  await updateUserInfo()
  expect(withInviter('/goods')).toBe('/goods?referee_id=8')
  logOut()
  expect(withInviter('/goods')).toBe('/goods')
})
