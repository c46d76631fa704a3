/*
 * Mounts the delivery rows of an order and checks what they show for a delivery address and for
 * goods that the customer fetches. The address cases also press the button and compare the copied
 * text with the lines on display.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import type { Order, OrderAddress } from '@/components/order/api'
import DeliveryRows from './DeliveryRows.vue'

const show = (order: Partial<Order>) =>
  mount(DeliveryRows, { props: { order: { order_id: 1, goods: [], pay_status: 20, ...order } } })

const region = { province: '浙江省', city: '杭州市', region: '西湖区' }

// An `end_address` takes the place of both region and detail, on the screen and in the copied
// text.
test.each<[OrderAddress, string[], string]>([
  [
    { region, detail: '文三路 398 号' },
    ['浙江省 杭州市 西湖区', '文三路 398 号'],
    '浙江省 杭州市 西湖区 文三路 398 号',
  ],
  [{ region, detail: '文三路', end_address: '西湖边 1 号' }, ['西湖边 1 号'], '西湖边 1 号'],
])('the address %j is shown and copied', async (address, lines, copied) => {
  const copy = vi.spyOn(app, 'copyTextHandle').mockReturnValue(undefined as never)
  const rows = show({ express_type: 6, address: { name: '安娜', phone: '138', ...address } })
  expect(rows.findAll('.soft').map((line) => line.text())).toEqual(lines)
  await rows.get('button').trigger('click')
  expect(copy).toHaveBeenCalledWith(`安娜 138\n${copied}`)
})

// A refund goes before the delivery status: goods with status 20 read 已提货, but 已退款 once
// `is_refund` is 30, be it a number or text.
test.each<[Partial<Order>, string]>([
  [{ delivery_status: { value: 10 } }, '待提货'],
  [{ delivery_status: { value: 20 } }, '已提货'],
  [{ delivery_status: { value: 10 }, is_refund: 20 }, '售后中'],
  [{ delivery_status: { value: 20 }, is_refund: '30' }, '已退款'],
])('goods to fetch with %j read %s', (given, text) => {
  expect(show({ express_type: 2, store: { code: 'T1' }, ...given }).text()).toBe(`自提码T1${text}`)
})
