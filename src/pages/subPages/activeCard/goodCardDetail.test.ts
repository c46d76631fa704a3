import { flushPromises, shallowMount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { markRaw } from 'vue'
import { app } from '@/common/app'
import { OpenPage, pages } from '@/platform/pages'
import GoodCardDetailPage from './goodCardDetail.vue'

const CARD = 'pages/subPages/activeCard/goodCardDetail'

const open = (url: string) => {
  const $page = markRaw(new OpenPage(url))
  pages.push($page)
  const { vm } = shallowMount(GoodCardDetailPage, {
    global: { mocks: { $page }, stubs: { PageLoading: true } },
  })
  $page.instance = vm
  $page.run('load', $page.options)
  $page.run('show')
  return vm
}

const ask = vi.spyOn(app, '_getP')
const offer = (item_num: string) =>
  ask.mockResolvedValue({ code: 1, data: { id: 403, card_price: '19.90', item_num } })

test('when others have bought meanwhile, the number can be lowered but not raised', async () => {
  offer('5')
  const page = open(`${CARD}?id=403`)
  await flushPromises()
  page.popupBtnConfirm(4)
  offer('2')
  await page.goodDeatil.refresh()
  page.totalNumChange('up')
  page.totalNumChange('down')
  expect(page.number).toBe(3)
})
