import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import OrderingRow from './OrderingRow.vue'

test.each([
  ['秒杀中', 1, false],
  ['拼团中', 2, true],
])('a row that reads "%s" tells what members save: %j', (ordering, sale_type, isTold) => {
  const sku = [{ spec_sku_id: '', goods_price: '98.00', stock_num: 9, member_coupon_price: '10.00' }]
  const goods = { goods_id: 1, goods_name: '鱼头', is_member_price: 1, sku, sale_type }
  const row = mount(OrderingRow, {
    props: { goods, ordering, url: 'pages/subPages/goods/index/index?goods_id=1' },
  })
  expect(row.text()).toContain(ordering)
  expect(row.text().includes('10.00')).toBe(isTold)
})
