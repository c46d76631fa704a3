import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { createGoods, createSpecs } from '../../../sample/records/goods'
import SkuSheet from '@/components/goods/SkuSheet.vue'
import { goodsCheckout } from './goodsCheckout'

test('the sheet shows the goods that it opens for, although it was open for others before', async () => {
  vi.useFakeTimers()
  const { sku, specData } = createSpecs({ 杯型: ['中杯', '大杯'] }, () => ({ coupon_price: '3.00' }))
  const checkout = goodsCheckout()
  const sheet = mount(SkuSheet, {
    props: { choice: checkout.choice },
    global: { stubs: { PopupView: { template: '<div><slot /></div>' }, PageLayer: true, Price: true } },
  })
  const tagOf = async (given: object) => {
    vi.advanceTimersByTime(1000)
    checkout.start({ detail: createGoods({ spec_type: 20, sku, ...given }), specData })
    await sheet.vm.$nextTick()
    return sheet.find('.tag').exists()
  }
  expect([await tagOf({}), await tagOf({ is_member_price: 1, member_price: '9.00' })]).toEqual([false, true])
  vi.useRealTimers()
})
