/*
 * Mounts the card with one order whose second dish has no refund, one under way (1) or one paid
 * out (3), and compares the dish rows and the closing line.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { CityOrder } from '../api'
import { deliveryFacts } from '../facts'
import CityOrderCard from './CityOrderCard.vue'

const soup = { goods_name: '莼菜汤', total_num: 1 }
const rice = { goods_name: '米饭', total_num: '2' }

test('a merchant packs every dish of an order but those whose money is back', () => {
  const order = (refund?: number): CityOrder => ({
    order_id: 1,
    goods: [soup, { ...rice, refund: refund ? { status: refund } : null }],
  })
  const read = (refund?: number) => {
    const card = mount(CityOrderCard, { props: { order: order(refund) } })
    // Rows with a picture are the dishes; other rows of the card are left out.
    const rows = card.findAll('.row:has(.picture)').map((row) => row.text())
    return [...rows, card.findAll('.end').at(-1)?.text()]
  }
  expect(read()).toEqual(['莼菜汤x1', '米饭x2', '共3件商品，合计：'])
  expect(read(1)).toEqual(['莼菜汤x1', '米饭x2售后中', '共3件商品，合计：'])
  expect(read(3)).toEqual(['莼菜汤x1', '米饭x2已退款', '共3件商品，其中2件已退款，合计：'])
  // The delivery facts have to differ among the three states too, so the set must keep three
  // texts.
  const facts = [undefined, 1, 3].map((refund) => String(deliveryFacts(order(refund))))
  expect(new Set(facts).size).toBe(3)
})
