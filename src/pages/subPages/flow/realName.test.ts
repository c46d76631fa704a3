import { afterEach, expect, test, vi } from 'vitest'
import { hearLogin } from '@/common/askLogin'
import type { AppSetting } from '@/common/records'
import { layers } from '@/platform/dialogs'
import { store } from '@/store'
import { answerWith, openCheckout } from './checkoutTestKit'

afterEach(() => {
  store.commit('setAppSetting', {} as AppSetting)
  store.commit('token', '')
  layers.modals.length = 0
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

const goods = { goods_id: 5, spec_type: 10, sku: [{ spec_sku_id: '', goods_price: '50', stock_num: 9 }] }
const preview = { order_total_price: '50.00', rule_success: 1, intra_region: 1 }
const answers = {
  'order/buyNow': () => ({ ...preview, goods_list: [goods] }),
  'order/cart': () => ({ ...preview, goods_list: [{ id: 1, goods_list: [{ ...goods, total_num: 1 }] }] }),
}

test.each([
  ['one goods item', { goods_id: '5', order_type: '1', transport_type: '10' }],
  ['a cart', { isCart: '1', cart_indexes: '["5_"]', transport_type: '10' }],
  [
    'a table',
    { isCart: '1', cart_indexes: '5', cart_type: 'store_scan', matter_id: '12', transport_type: '100' },
  ],
])('where real names are compulsory, %s is ordered only by somebody who has given his', async (_, query) => {
  answerWith(() => answers)
  const user = { user_id: 1, mobile: '13800000000', real_name: '' }
  store.commit('token', 'own')
  store.commit('userInfo', user)
  hearLogin(true)
  let userInfo = user
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 1, data: { userInfo } })))
  store.commit('setAppSetting', { share: { is_force_real: '1' } } as AppSetting)
  const { submit } = await openCheckout(query as unknown as Record<string, string>)
  expect([await submit(), layers.modals[0]?.content]).toEqual([
    undefined,
    '您还未实名认证，请实名认证后再下单',
  ])
  layers.modals.length = 0
  // It is approved while the checkout stands open.
  userInfo = { ...user, real_name: '林小满' }
  expect([await submit(), layers.modals.length]).toMatchObject([{ actual_pay_price: '50.00' }, 0])
})
