import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import CouponPopup from './CouponPopup.vue'

const offer = (name: string) => ({ user_coupon_id: name, coupon_type: 10, name }) as UserCoupon

test('opens at the kind that can be chosen, as the bill has counted both', async () => {
  const popup = mount(CouponPopup, {
    props: { show: false, offers: { coupons: [], envelopes: [offer('老朋友红包')] } },
    global: { stubs: { PopupView: { template: '<div><slot /></div>' } } },
  })
  await popup.setProps({ show: true })
  expect(popup.text()).toContain('老朋友红包')

  await popup.setProps({ show: false, offers: { coupons: [offer('新客立减')], envelopes: [] } })
  await popup.setProps({ show: true })
  expect(popup.text()).toContain('新客立减')
})
