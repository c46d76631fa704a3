import { beforeEach, expect, test, vi } from 'vitest'
import * as sharing from '@/platform/share'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import { createShareData, getPageShareData, keyedShareData, shareWithFriend, type ShareKind } from './sharing'

beforeEach(() => {
  store.commit('userInfo', { user_id: 8, nickName: '林小满', avatarUrl: 'me.png' })
  storage.set('user_id', 8)
  storage.set('token', 'known')
})

const record = {
  goods_name: '龙井',
  image: [{ file_path: 'tea.png' }],
  goods_id: 4,
  spike_id: 0,
  group_id: 5,
  id: 3,
  luck_id: 2,
  goods: { goods_name: '碧螺春', image: [{ file_path: 'green.png' }] },
}

test.each<[ShareKind, object, object]>([
  [
    'goods',
    {},
    {
      title: '龙井',
      imageUrl: 'tea.png',
      path: '/pages/subPages/goods/index/index?referee_id=8&goods_id=4&group_id=5',
    },
  ],
  [
    'group',
    { order_id: 9, orther_id: 7 },
    { path: '/pages/subPages/groups/index/index?referee_id=8&order_id=9&orther_id=7' },
  ],
  [
    'group',
    { order_id: 9, orther_id: 7, groups_group_id: 6 },
    { path: '/pages/subPages/groups/index/index?referee_id=8&groups_group_id=6&orther_id=7' },
  ],
  [
    'lottery',
    {},
    {
      title: '林小满邀请您参与抽奖~',
      imageUrl: 'tea.png',
      path: '/pages/subPages/drawlotter/index/index?referee_id=8&luck_id=2&main_user_id=8',
    },
  ],
  [
    'bargain',
    {},
    {
      title: '碧螺春',
      imageUrl: 'green.png',
      path: '/pages/subPages/bargain/index/index?referee_id=8&group_id=5',
    },
  ],
  [
    'bonus',
    { showSatus: 1 },
    { path: '/pages/subPages/bonus/index?referee_id=8&active_id=3', imageUrl: undefined },
  ],
  ['bonus', { showSatus: 2 }, { path: '/pages/subPages/bonus/index?referee_id=8&bonus_id=3' }],
])('a shared %s with %o', (kind, extra, card) => {
  expect(getPageShareData(kind, record, extra)).toMatchObject(card)
})

test.each([
  [
    { is_custom: 20, custom_share_content: '春茶到', activity_share: 20, share_image_id: record.goods.image },
    { title: '春茶到', imageUrl: 'green.png' },
  ],
  [
    { is_custom: 20, activity_share: 20, share_image_id: [] },
    { title: '', imageUrl: undefined },
  ],
  [
    { is_custom: '20', custom_share_content: '春茶到' },
    { title: '龙井', imageUrl: 'tea.png' },
  ],
  [null, { title: '龙井', imageUrl: 'tea.png' }],
])("the operator's own words and picture: %o", (share, card) => {
  expect(getPageShareData('goods', { ...record, share })).toMatchObject(card)
})

test.each<[string, Parameters<typeof keyedShareData>[1], object, object]>([
  [
    'member/index',
    {},
    {},
    {
      title: '林小满邀请您开通会员卡~',
      imageUrl: 'me.png',
      path: '/pages/subPages/member/active/vip_detail?referee_id=8',
    },
  ],
  ['dealer/index', { title: '' }, {}, { title: '林小满邀请您成为推广员~~' }],
  ['live/index', null, {}, { title: '直播分享' }],
  [
    'formerlotterlist/index',
    { title: '往期', cover_image: [{ file_path: 'own.png' }] },
    { luck_id: 2, referee_id: 9 },
    {
      title: '往期',
      imageUrl: 'own.png',
      path: '/pages/subPages/drawlotter/formerlotterlist/index?referee_id=9&luck_id=2',
    },
  ],
])('the card of %s with %o', (key, words, extra, card) => {
  store.commit('setAppSetting', { diy_font: { fxs: '推广员' } })
  expect(keyedShareData(key, words, extra as Record<string, unknown>)).toMatchObject(card)
})

test('who is not logged in shares without a name and an id', () => {
  store.commit('userInfo', null)
  // Whoever has logged out leaves his id behind.
  storage.remove('token')
  expect(getPageShareData('lottery', record)).toMatchObject({
    title: '邀请您参与抽奖~',
    path: '/pages/subPages/drawlotter/index/index?luck_id=2',
  })
  expect(keyedShareData('dealer/goods', {})).toEqual({
    title: '邀请您购买商品~',
    imageUrl: undefined,
    path: '/pages/subPages/dealer/index/goods?',
  })
  expect(getPageShareData('goods')).toBeUndefined()
})

test('a page shares what it wants', () => {
  expect(createShareData({ url: '/p', query: { a: 1, b: '' }, title: 'x' })).toEqual({
    path: '/p?a=1',
    title: 'x',
  })
})

test.each<[sharing.ShareResult[], string[]]>([
  [['shared'], ['tea.png']],
  [['cancelled'], ['tea.png']],
  [
    ['failed', 'shared'],
    ['tea.png', 'logo.png'],
  ],
  [
    ['failed', 'failed'],
    ['tea.png', 'logo.png'],
  ],
])('a card that is %j is tried with %j', async (results, pictures) => {
  store.commit('setAppSetting', { app_logo: [{ file_path: 'logo.png' }], share: { miniProgramId: 'gh_1' } })
  const send = vi.spyOn(sharing, 'shareMiniProgram').mockImplementation(async () => results.shift()!)
  await shareWithFriend({ path: '/pages/a', imageUrl: 'tea.png' })
  expect(send.mock.calls).toEqual(
    pictures.map((imageUrl) => [{ path: '/pages/a?referee_id=8', imageUrl }, 'gh_1']),
  )
  send.mockRestore()
})
