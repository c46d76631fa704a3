import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { layers } from '@/platform/dialogs'
import CouponV2List from './CouponV2List.vue'
import DiyCoupon from './DiyCoupon.vue'

afterEach(() => {
  vi.unstubAllGlobals()
  layers.modals.splice(0)
})

const coupon = { coupon_id: 7, name: '立减', coupon_type: 10, reduce_price: 5, status: '1', is_receive: 0 }

/** The back end says these one after another; the last means that it can't be reached. */
const stubAnswers = (...answers: object[]) => {
  const send = vi.fn(async () => {
    const answer = answers.shift()
    if (!answer) throw new Error('offline')
    return new Response(JSON.stringify(answer))
  })
  // After a refusal the coupon is read again.
  const read = async () => new Response(JSON.stringify({ code: 1, data: { is_receive: true } }))
  vi.stubGlobal('fetch', (url: string) => (url.includes('details') ? read() : send()))
  return send
}

it.each([
  ['ticket', DiyCoupon, '.coupon-ticket', '.stamp'],
  ['card', CouponV2List, '.coupon button', '.disabled'],
])(
  'a coupon %s is taken once, however often it is tapped, and counts only when it was given',
  async (...row) => {
    const [, component, target, mark] = row
    const block = mount(component, { props: { itemData: [coupon] } })
    const tapTwice = async () => {
      await Promise.all([block.get(target).trigger('click'), block.get(target).trigger('click')])
      await flushPromises()
      return block.find(mark).exists()
    }
    const send = stubAnswers({ code: 0, msg: '已领完' })
    expect([await tapTwice(), await tapTwice(), send.mock.calls.length]).toEqual([false, false, 2])
    const sendAgain = stubAnswers({ code: 1, msg: '领取成功' })
    expect([await tapTwice(), await tapTwice(), sendAgain.mock.calls.length]).toEqual([true, true, 1])
    // The answer to a refresh that began before.
    await block.setProps({ itemData: [{ ...coupon }] })
    expect(block.find(mark).exists()).toBe(true)
  },
)

it('a coupon says what it takes off, also when the back end writes numbers as text', () => {
  const itemData = [
    { ...coupon, rule: '0', rule_min_money: '100', coupon_type: '10', reduce_price: '10' },
    { ...coupon, coupon_id: 8, rule: 1, coupon_type: '20', discount: '8.5' },
  ]
  const block = mount(DiyCoupon, { props: { itemData } })
  const conditions = ['满100减免10元', '打8.5折']
  expect(block.findAll('.rule').map((line) => line.text())).toEqual(conditions)
  const cards = mount(CouponV2List, { props: { itemData } })
  expect(cards.findAll('.rule').map((line) => line.text())).toEqual(conditions)
  expect(cards.findAll('b').map((price) => price.text())).toEqual(['￥10', '8.5折'])
})
