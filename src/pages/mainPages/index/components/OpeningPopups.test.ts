/*
 * Checks what opens over the home page: a gift pack, an advert, the code to follow or nothing.
 * `openHome` mounts the popups on a new page and returns `check`, which asks for coupons, waits
 * and names what is open, and `close`. Coupons come from a mock, while the person, the settings
 * and the advert's state go through the shared store.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { OpenPage } from '@/platform/pages'
import { store } from '@/store'
import { fetchVouchers } from '../api'
import OpeningPopups from './OpeningPopups.vue'

vi.mock('../api', () => ({ fetchVouchers: vi.fn() }))
const answer = vi.mocked(fetchVouchers)

const ADVERT = { key: 'otheradvert', manydata: [{ params: { type: '1', open: 1, status: 2 } }] }

// The store outlives each test: an advert left open would make `check` report 'advert' where
// nothing has opened.
beforeEach(() => {
  store.commit('showAdvert', false)
  store.commit('setOpenAdvertIndex', 0)
  store.commit('userInfo', {})
})

const openHome = () => {
  const $page = new OpenPage('pages/mainPages/index/index')
  const props = { diyItems: [ADVERT] }
  const popups = mount(OpeningPopups, { props, global: { mocks: { $page } } })
  const { vm } = popups
  /** What has opened over the page after a check. */
  const check = async () => {
    await vm.checkVoucher()
    await flushPromises()
    // A pack marked as closed doesn't count, even if its elements are still in the page.
    const pack = $page.layerHost.querySelector('.popup-view:not(.is-closed) h2')?.textContent
    // The pack comes first, so 'advert' is reported only if no open pack has a heading.
    return pack ?? (store.state.openAdvert ? 'advert' : 'nothing')
  }
  // Call it only while something with a close button is open; otherwise the click throws.
  const close = () => $page.layerHost.querySelector<HTMLElement>('[aria-label="关闭"]')!.click()
  return { $page, popups, check, close }
}

const term = (voucher_coupon_term: number) => ({ voucher_coupon_term })

// A row may end with its own `is_read`; without one it is -1. Coupons keyed 0 and 2 in an object
// must open the same pack as a list. An empty list still opens a pack, whereas null goes on to the
// advert.
test.each([
  [[term(2), term(3)], {}, '送你收藏礼包'],
  [{ 0: term(2), 2: term(3) }, {}, '送你收藏礼包'],
  [[], {}, '送你进店礼包'],
  [null, {}, 'advert'],
  ['refused', {}, 'nothing'],
  [[term(1)], { helpbtn: '1' }, 'nothing'],
  // The agreement doesn't open for these, so it holds nothing back.
  [[term(1)], { helpbtn: 1 }, '送你进店礼包'],
  [[term(1)], { helpbtn: '1' }, '送你进店礼包', 0],
  [[term(1)], { helpbtn: '1' }, '送你进店礼包', '-1'],
])('coupons %j with %j open: %s', async (coupons, setting, opened, is_read: unknown = -1) => {
  store.commit('userInfo', { user_id: 1, is_read })
  store.commit('setAppSetting', setting)
  if (coupons === 'refused') answer.mockRejectedValueOnce({ code: 0 })
  else answer.mockResolvedValueOnce(coupons as never)
  expect(await openHome().check()).toBe(opened)
})

test('a closed gift pack gives way to the advert and stays closed until the page shows again', async () => {
  // Answers all three checks below; a single answer would serve only the first.
  answer.mockResolvedValue([term(1)])
  const { $page, check, close } = openHome()
  expect(await check()).toBe('送你进店礼包')
  close()
  await flushPromises()
  expect(await check()).toBe('advert')
  $page.run('show')
  expect(await check()).toBe('送你进店礼包')
})

test('a random coupon of the pack tells its range', async () => {
  answer.mockResolvedValueOnce([
    { ...term(1), coupon_type: '40', min: '1', max: '20', reduce_price: '0.00' },
  ] as never)
  // The coupon also carries a `reduce_price` of "0.00", which must give way to the range from
  // `min` to `max`.
  const { $page, check } = openHome()
  await check()
  const { textContent } = $page.layerHost.querySelector('.packs')!
  expect(textContent).toContain('1-20')
  expect(textContent).not.toContain('0.00')
})

test('whoever is promised a gift for following the operator’s account finds its code', async () => {
  store.commit('userInfo', { user_id: 1, can_tip: 4 })
  store.commit('setAppSetting', { followWechatQR: 'account.png' })
  const { $page, popups } = openHome()
  await popups.get('.envelope').trigger('click')
  // The popup is drawn in the page's layer host, so a search within the mounted component wouldn't
  // be the right place.
  expect($page.layerHost.querySelector('.follow-popup img')?.getAttribute('src')).toBe('account.png')
})
