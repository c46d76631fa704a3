import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import { createShareData, getPageShareData, keyedShareData, type ShareKind } from './sharing'

beforeEach(() => {
  store.commit('userInfo', { user_id: 8, nickName: '林小满', avatarUrl: 'me.png' })
  storage.set('user_id', 8)
})

const record = {
  goods_name: '龙井',
  image: [{ file_path: 'tea.png' }],
  goods_id: 4,
  spike_id: '',
  id: 3,
  luck_id: 2,
}

test.each<[ShareKind, object, object]>([
  [
    'goods',
    {},
    { title: '龙井', imageUrl: 'tea.png', path: '/pages/subPages/goods/index/index?referee_id=8&goods_id=4' },
  ],
  [
    'group',
    { order_id: 9, orther_id: 7 },
    { path: '/pages/subPages/groups/index/index?referee_id=8&order_id=9&orther_id=7' },
  ],
  ['lottery', {}, { title: '林小满邀请您参与抽奖~' }],
  [
    'bonus',
    { showSatus: 1 },
    { path: '/pages/subPages/bonus/index?referee_id=8&active_id=3', imageUrl: undefined },
  ],
])('a shared %s', (kind, extra, card) => {
  expect(getPageShareData(kind, record, extra)).toMatchObject(card)
})

test("the operator's own words and picture win", () => {
  const share = {
    is_custom: 20,
    custom_share_content: '春茶到',
    activity_share: 20,
    share_image_id: [{ file_path: 'own.png' }],
  }
  expect(getPageShareData('goods', { ...record, share })).toMatchObject({
    title: '春茶到',
    imageUrl: 'own.png',
  })
  expect(getPageShareData('goods')).toBeUndefined()
})

test('a page shares what it wants, or itself', () => {
  expect(createShareData({ url: '/p', query: { a: 1, b: '' }, title: 'x' })).toEqual({
    path: '/p?a=1',
    title: 'x',
  })
  expect(keyedShareData('member/index', {})).toMatchObject({
    title: '林小满邀请您开通会员卡~',
    imageUrl: 'me.png',
    path: '/pages/subPages/member/active/vip_detail?referee_id=8',
  })
})
