/*
 * Mounts the notice for an empty list and compares its words: for ORDER they depend on the login,
 * for GOODS the logged-out case is checked.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { hearLogin } from '@/common/askLogin'
import { store } from '@/store'
import Abnor from './Abnor.vue'

test.each([
  ['ORDER', false, '登录查看'],
  ['ORDER', true, '您还没有订单信息哦'],
  ['GOODS', false, '没有相关商品哦'],
])('an empty list of %s reads, logged in: %s, "%s"', (abnor, isKnown, text) => {
  store.commit('token', 'own')
  hearLogin(isKnown)
  expect(mount(Abnor, { props: { abnor } }).text()).toBe(text)
})
