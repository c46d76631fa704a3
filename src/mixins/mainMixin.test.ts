import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import PageFrame from '@/components/frame/PageFrame.vue'
import { OpenPage } from '@/platform/pages'
import type { SystemInfo } from '@/platform/system'
import { store } from '@/store'

const Any = defineComponent({ template: '<i />' })

afterEach(() => {
  store.commit('setAppSetting', null)
  vi.unstubAllGlobals()
})

test('every component finds the words of the operator, or usual ones', () => {
  const { vm } = mount(Any)
  expect([vm.settingData.currency, vm.settingData.card?.font?.ka_bao]).toEqual(['¥', ''])
  expect(vm.appCoupon.coupon_title).toBe('优惠券')
  store.commit('setAppSetting', {
    currency: '$',
    balance: { balance_str: '', integral_str: '金币' },
    member: { member_font: '', discount_font: '立省' },
    coupon: { coupon_title: undefined, coupon_rebate: '', coupon_freight: '免运券' },
    logo: [{ file_path: 'logo.png' }],
  })
  expect(vm.settingData).toMatchObject({
    currency: '¥',
    balance: { balance_str: '余额', integral_str: '金币' },
  })
  expect(vm.memberDiyFont).toEqual({ member_font: '会员', discount_font: '立省', exclusive_font: '专享' })
  expect(vm.appCoupon).toMatchObject({
    coupon_title: '优惠券',
    coupon_rebate: '折扣券',
    coupon_freight: '免运券',
  })
  expect(vm.appLogo).toBe('logo.png')
})

test.each([
  ['iOS 17.4', 47, 0, true],
  ['iOS 12.0', 20, 0, false],
  ['Android 14', 40, 0, false],
  ['Android 14', 24, 34, true],
])(
  '%s with %ipx at the top and %ipx at the bottom keeps room for the system: %s',
  (system, top, bottom, has) => {
    store.state.systemInfo = { system, safeArea: { top }, safeAreaInsets: { bottom } } as SystemInfo
    expect(mount(Any).vm.tabContainer).toBe(has ? 'tab-padding-container' : 'tab-container')
    store.state.systemInfo = null
  },
)

test('a page refreshes the user from its second fetch on, and goes on without an answer', async () => {
  const send = vi.fn(() => Promise.reject(new Error('lost')))
  vi.stubGlobal('fetch', send)
  const { vm } = mount(Any)
  await vm.mainMixin_BeforeFetchPageData()
  expect(send).not.toHaveBeenCalled()
  await vm.mainMixin_BeforeFetchPageData()
  expect(send).toHaveBeenCalledOnce()
  await mount(Any).vm.mainMixin_BeforeFetchPageData()
  expect(send).toHaveBeenCalledOnce()
})

test.each([
  ['#FFD940', '#333', '#f8A306', '#000000'],
  ['', '', '#f8A306', '#000000'],
  ['#FF5A36', '#333333', '#FF5A36', '#000000'],
  ['#FF5A36', '#333', '#FF5A36', '#ffffff'],
  ['#FFE4E1', '#333', '#FFE4E1', '#000000'],
])('theme %s with %s: the title bar is %s with %s', async (theme, auxiliary, background, text) => {
  store.commit('setTopColor', theme)
  store.commit('setAuxiliaryColor', auxiliary)
  const page = new OpenPage('pages/mainPages/user/history')
  const frame = mount(PageFrame, { props: { page } })
  expect(page.window).toMatchObject({ barBackground: background, barText: text })
  await flushPromises()
  frame.unmount()
})
