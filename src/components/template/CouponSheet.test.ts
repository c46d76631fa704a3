/*
 * Mounts CouponSheet with made-up coupons and checks which card is marked, what the cards read,
 * and how dates are written back into the records. Each case overrides fields of one complete
 * coupon, and the sheet is mounted with iscouponChecked 1 unless the case says otherwise.
 */
import { mount } from '@vue/test-utils'
import { reactive } from 'vue'
import { describe, expect, it, test } from 'vitest'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import CouponSheet from './CouponSheet.vue'

/**
 * The fixed offset gives the same stamp in whatever time zone the tests run.
 */
const seconds = (date: string) => String(new Date(`${date}T12:00:00+08:00`).getTime() / 1000)

const createCoupon = (given: Partial<UserCoupon> = {}): UserCoupon => ({
  user_coupon_id: 1,
  coupon_type: 10,
  reduce_price: '15.00',
  name: '新客立减',
  rule: 0,
  rule_min_money: '100.00',
  stime: seconds('2026-12-01'),
  etime: seconds('2026-12-31'),
  ...given,
})

const mountSheet = (couponList: UserCoupon[], props = {}) =>
  mount(CouponSheet, { props: { couponList, iscouponChecked: 1, ...props } })

const chosen = (sheet: ReturnType<typeof mountSheet>) =>
  sheet.findAll('[role=radio]').map((card) => card.attributes('aria-checked') === 'true')

test('marks the coupon that the page has taken, wherever a list has it, and reports another', async () => {
  const [one, two, three] = [1, 2, 3].map((id) => createCoupon({ user_coupon_id: id }))
  const sheet = mountSheet([one, two])
  await sheet.findAll('article')[0].trigger('click')
  expect(sheet.emitted('radioChange')).toEqual([[one]])
  // A click only reports the coupon; no card is marked until the page passes it back as chosen.
  expect(chosen(sheet)).toEqual([false, false])

  // The chosen coupon is a copy and now stands second, so neither identity nor position can find
  // it.
  await sheet.setProps({ couponList: [three, one], showType: 'bonus', chosen: { ...one } })
  expect(chosen(sheet)).toEqual([false, true])
  // Both cards are clicked, but the one already chosen is not reported again.
  for (const card of sheet.findAll('article')) await card.trigger('click')
  expect(sheet.emitted('radioChange')?.slice(1)).toEqual([[three]])
})

describe('cards', () => {
  const listing = { iscouponChecked: 0 }
  const unusable = { ...listing, coupontype: 'not_use' }
  const envelopes = { ...listing, showType: 'bonus' }

  // The discount coupon with expire_type 20 shows its start date without an end. An envelope
  // shortens 100.00 to 100, but reads like an ordinary card when iscouponChecked is 1.
  it.each([
    [{}, {}, ['¥15.00', '满100.00可用', '满减券新客立减', '有效期:2026/12/01-2026/12/31', '暂无使用说明']],
    [
      { coupon_type: 20, discount: 8.5, rule: 1, expire_type: 20 },
      {},
      ['8.5折', '无门槛', ':2026/12/01暂无'],
    ],
    [{ is_use: 1, state: 1 }, unusable, ['已使用', '有效期: 2026/12/01']],
    [{ is_use: 0, state: 2 }, unusable, ['未到使用时间']],
    [{}, envelopes, ['¥15.00', '满100元可用', '立即使用']],
    [{}, { ...envelopes, iscouponChecked: 1 }, ['满100.00可用', '满减券']],
  ])('%j as %j reads %j', (given, props, texts) => {
    const sheet = mountSheet([createCoupon(given)], props)
    for (const text of texts) expect(sheet.text()).toContain(text)
  })

  it('writes the dates into the records once, also of those that come later', async () => {
    // Reactive, so that the sheet notices the coupon pushed after mounting. The first record
    // already holds 2026/12/01 by then and must not be converted a second time.
    const list = reactive([createCoupon()])
    const sheet = mountSheet(list)
    list.push(createCoupon({ user_coupon_id: 2 }))
    await sheet.setProps({ coupontype: 'not_use' })
    expect(list.map(({ stime }) => stime)).toEqual(['2026/12/01', '2026/12/01'])
  })
})
