import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { startPages, stopPages, topPage } from '@/platform/pages'
import FestivalLive from './FestivalLive.vue'

beforeEach(() => void startPages())
afterEach(stopPages)

test.each([
  [1, '正在直播', true],
  ['1', '正在直播', true],
  [2, '直播未开始', false],
  [3, '...', false],
  [undefined, '...', false],
])('with the status %o it reads %s, and leads into its room', async (status, words, isLive) => {
  const card = mount(FestivalLive, { props: { roomId: 86, status, backgroundImage: '/cover.png' } })
  expect(card.text()).toBe(words)
  expect(card.find('.van-icon-arrow').exists()).toBe(isLive)
  await card.get('img[src="/cover.png"]').trigger('click')
  expect(topPage()?.url).toBe('pages/subPages/livePlayer/livePlayer?id=86')
})
