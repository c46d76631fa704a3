import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { hearLogin } from '@/common/askLogin'
import type { GoodsDetail } from '@/components/goods/goods'
import { store } from '@/store'
import PriceBlock from './PriceBlock.vue'

const textFor = (is_member: number, coupon_price: string, member_price: string) => {
  store.commit('token', 'own')
  hearLogin(true)
  const sku = [{ spec_sku_id: '', goods_price: '168.00', member_price }]
  const goods = { goods_id: 113, is_member_price: 1, is_member, coupon_price, sku } as unknown as GoodsDetail
  return mount(PriceBlock, { props: { goods } }).text()
}

test.each([
  [0, '20.00', '', /立减¥20/],
  [1, '20.00', '148.00', /低至148.00元/],
])('whoever is a member (%i) reads what that saves', (isMember, saving, price, words) => {
  expect(textFor(isMember, saving, price)).toMatch(words)
})

test.each([
  [0, ''],
  [0, '0.00'],
  [1, ''],
])('whoever is a member (%i) reads of no saving without an amount: %j', (isMember, amount) => {
  expect(textFor(isMember, amount, amount)).not.toMatch(/立减|低至|元起/)
})
