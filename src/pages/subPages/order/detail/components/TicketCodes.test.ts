import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { Order } from '@/components/order/api'
import TicketCodes from './TicketCodes.vue'

const all = [{ code: 'A' }, { code: 'B' }]
const TIP = '请以短信链接为准！'
const SMS = '请查看手机短信核销码使用~'

test.each<[string, Order['ticket'], boolean, Partial<Order>, string[]]>([
  [
    'each its code',
    { ticket_type: '3', all },
    false,
    { is_refund: 30 },
    ['核销码1：A', TIP, '核销码2：B', TIP],
  ],
  ['one code', { ticket_type: 5, all: [{ code: 'A' }] }, false, {}, ['核销码：A', TIP]],
  [
    'one given back: the other stands first',
    { ticket_type: 3, all },
    false,
    { vercode: [{ vercode_id: 1, code: 'A', check_status: 2, is_refund: 0 }] },
    ['核销码2：B', TIP, '核销码1：A', '已退款'],
  ],
  ['codes that are still to come', { ticket_type: 3 }, true, {}, []],
  ['codes to turn over', { ticket_type: 4, all }, true, {}, ['A', 'B']],
  ['codes given back', { ticket_type: 4, all }, true, { is_refund: '30' }, []],
  ['one code for all', { code: 'C', pft_UUqrcodeIMG: 'c.png' }, true, {}, ['核销码C', TIP]],
  ['a code by SMS', { code: 'C' }, true, {}, [SMS]],
  ['not yet paid', null, true, { pay_status: { value: 10 } }, []],
  ['no tickets', null, false, {}, []],
])('tickets with %s', (_, ticket, isTicket, given, texts) => {
  const order: Order = { order_id: 1, goods: [], pay_status: { value: 20 }, ticket, ...given }
  const codes = mount(TicketCodes, { props: { order, isTicket } })
  expect(codes.findAll('p').map((line) => line.text())).toEqual(texts)
  expect(codes.find('.card').exists()).toBe(texts.length > 0)
})
