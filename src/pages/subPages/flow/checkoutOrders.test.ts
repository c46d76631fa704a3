import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dayId } from '@/components/page/calendar'
import { dateFormat, shopDateFormat } from '@/common/dates'
import { daysLater, today } from '@/common/stay'
import { layers } from '@/platform/dialogs'
import PriceBox from './checkout/components/PriceBox.vue'
import { answerWith, openCheckout, type CheckoutOnScreen } from './checkoutTestKit'

/** The checkout orders what it shows, whatever the back end allows for. */

const sku = (spec_sku_id: string, goods_price: string) => ({
  spec_sku_id,
  title: `套餐${spec_sku_id}`,
  goods_price,
  stock_num: 9,
  member_coupon_price: '10.00',
})
const skus = [sku('21', '100.00'), sku('22', '300.00')]
const address = { address_id: 7, name: '收件人', phone: '13900000007', detail: '文三路 8 号' }
const pickUp = { id: 55, bus_id: 2, name: '城西店' }

/** The last request for a price. */
let asked: Record<string, unknown>
let preview: object
let hasActivityCards: boolean

const dateOf = (later: number) => daysLater(today(), later)

beforeEach(() => {
  answerWith(() => ({
    'order/buyNow': (params) => {
      asked = params
      const chosen = skus.find(({ spec_sku_id: id }) => id === params.goods_sku_id)!
      const goods = {
        goods_id: 5,
        goods_name: '龙井',
        spec_type: 20,
        sku: skus,
        bus_id: 2,
        is_calendar_price: 1,
      }
      return {
        goods_list: [{ ...goods, goods_attr: chosen.title }],
        order_total_price: Number(chosen.goods_price) * Number(params.goods_num),
        express_price: '8.00',
        packing_fee: '2.00',
        express_city_price: '5.00',
        address,
        store: pickUp,
        bus_id: 2,
        intra_region: 1,
        rule_success: 1,
        user_info: { name: '买家', mobile: '13800000000' },
        order_form: { user_name: 1, phone: 1 },
        bind_reg: { name: '团长' },
        ...preview,
      }
    },
    'order/cart': () => ({ express_price: '9.00', packing_fee: '3.00', express_city_price: '6.00' }),
    'ticket.ticket/getUserName': () => [{ info_id: 1, name: '持票人', phone: '13700000001', default: 1 }],
    'ticket.ticket/getTicketPrice': ({ attr_id: id }) =>
      [1, 2, 3].map((later) => ({
        calendar_id: later,
        date: dayId(dateOf(later)),
        // The second package isn't sold on the first day.
        remainNum: id === '22' && later === 1 ? 0 : 5,
        salePrice: 0,
        time_stamp: 0,
      })),
    'activityCard/cardSelectList': () => ({
      data: hasActivityCards
        ? [1, 2].map((id) => ({ id, card_title: `卡片${id}`, name: `持卡人${id}`, discount_price: 0 }))
        : [],
    }),
    'member.Member/getOrderCard': () => ({
      cardList: [{ card_id: 77, card_title: '月卡', card_price: '20.00' }],
      coupon_price: 10,
      member_info: { is_member: 0 },
    }),
  }))
})

afterEach(() => {
  vi.restoreAllMocks()
  layers.modals.length = 0
})

const coupon = (coupon_type: unknown) => ({
  coupon_list: [{ user_coupon_id: 1, coupon_type, reduce_price: '3.00', stime: '/', etime: '/' }],
})
const points = { max_integral: 5, max_rebate_money: '5.00' }

const takeCoupon = (checkout: CheckoutOnScreen) => checkout.offers('优惠可用') && checkout.takeCoupon()
const takeMemberCard = ({ tap, offers }: CheckoutOnScreen) => offers('月卡') && tap('月卡')
const takeActivityCards = async ({ tap, offers }: CheckoutOnScreen) => {
  if (!offers('活动卡')) return
  for (const label of ['活动卡', '卡片1', '卡片2', '确定']) await tap(label)
}

/** What the back end offers, and what the buyer takes of it. */
const OFFERS: [string, object, ((checkout: CheckoutOnScreen) => unknown)[]][] = [
  ['a coupon and points', { ...coupon(10), ...points }, [takeCoupon]],
  ['a red envelope without a type', coupon(undefined), [takeCoupon]],
  ['a freight coupon', coupon(30), [takeCoupon]],
  ['a member card', points, [takeMemberCard]],
  ['activity cards', { ...coupon(10), ...points }, [takeMemberCard, takeActivityCards, takeCoupon]],
]

const centsOf = (amount: unknown) => Math.round((parseFloat(String(amount)) || 0) * 100)

/** Names what is posted otherwise than the screen shows it. */
const differences = ({ page }: CheckoutOnScreen, posted: Record<string, unknown>) => {
  const typed = page.findAll('input').map((field) => field.element.value)
  const text = [page.text(), ...typed].join(' ')
  const box = page.getComponent(PriceBox).props()
  const rows = box.rows.map(({ label, value }) => ({ label, amount: centsOf(value.replace(/^有.*/, '')) }))
  const buysCard = rows.some(({ label }) => label === '会员卡费用')
  const { addressOrStore: place, time, travel_date: day, travel_date_end: end } = posted
  const packages = posted.meal_data ? (JSON.parse(atob(String(posted.meal_data))) as { num: number }[]) : []
  const checks: Record<string, boolean> = {
    'the rows add up': rows.reduce((sum, { amount }) => sum + amount, 0) === centsOf(box.total),
    'the sum': centsOf(posted.actual_pay_price) === centsOf(box.total),
    coupon: Boolean(posted.coupon_id) === rows.some(({ label, amount }) => label === '优惠' && amount < 0),
    points: (posted.is_integral_rebate === 1) === rows.some(({ label }) => label === '积分抵扣'),
    'member card': Boolean(posted.memberCard) === buysCard,
    address: text.includes(address.detail) === (place === address.address_id),
    store: !text.includes(pickUp.name) || place === pickUp.id,
    person: text.includes(String(posted.user_name)),
    'the day of a ticket':
      !day || Boolean(end) || text.includes(shopDateFormat(day, { format: 'YYYY-MM-DD' })),
    'no day is left open': !text.includes('请选择日期') && !text.includes('请选择入住时间'),
    nights: !end || text.includes(`共${Math.round((Number(end) - Number(day || time)) / 86_400_000)}晚`),
    'price of these days': asked.travel_date === (day ?? '') && asked.travel_date_end === end,
    'price of this package': asked.goods_sku_id === posted.goods_sku_id,
    count: asked.goods_num === posted.goods_num,
    packages: packages.every(({ num }) => page.findAll('.count').some((one) => one.text() === String(num))),
    'chosen package':
      !page.find('.chosen').exists() || page.get('.chosen').text() === `套餐${posted.goods_sku_id}`,
  }
  return Object.keys(checks).filter((name) => !checks[name])
}

const SENT = { is_express: '1', is_zt: '1', run_errands: '1' }

const chooseDay = ({ offers, chooseDay: choose }: CheckoutOnScreen) =>
  offers('使用日期') && choose(dayId(dateOf(2)))
const chooseNights = ({ vm }: CheckoutOnScreen) => {
  const [startDate, endDate] = [1, 3].map((later) =>
    dateFormat(dateOf(later).getTime(), { format: 'YYYY-MM-DD' }),
  )
  vm.timeChange({ startDate, endDate })
}
const oneMore = ({ tap }: CheckoutOnScreen) => tap('增加')

const KINDS: [string, Record<string, string>, string?][] = [
  ['used in a store', { transport_type: '10' }],
  ['sent', { transport_type: '20', ...SENT }],
  ['fetched', { transport_type: '20', ...SENT }, '上门自提'],
  ['brought', { transport_type: '20', ...SENT }, '同城配送'],
  ['of a city, with express on', { transport_type: '50', ...SENT }],
  ['of a restaurant, with express on', { transport_type: '100', ...SENT }],
  ['recharged', { transport_type: '70' }],
  ['recharged by a card that is sent', { transport_type: '70', ...SENT }],
  ['a ticket', { transport_type: '60' }],
  ['a ticket that is sent', { transport_type: '60', ...SENT }],
  ['a spot', { transport_type: '90' }],
  ['a room', { transport_type: '80' }],
]

test.each(KINDS)(
  'the order of what is %s is what stands there',
  { timeout: 30_000 },
  async (_, kind, delivery) => {
    const found: string[] = []
    const isRoom = kind.transport_type === '80'
    for (const order_type of ['1', '3']) {
      for (const is_meal of ['', '1']) {
        for (const [offer, given, takes] of OFFERS) {
          hasActivityCards = offer === 'activity cards'
          preview = { ...given, is_reservation_many: isRoom ? 1 : '' }
          const goods = {
            goods_id: '5',
            goods_sku_id: '21',
            goods_type: 'member_goods',
            meal_together_buy: '1',
          }
          const checkout = await openCheckout({ ...goods, order_type, is_meal, ...kind })
          const { page, tap, submit } = checkout
          const isBooked = ['60', '80', '90'].includes(kind.transport_type)
          const another = () => (isBooked ? tap('套餐22') : tap('增加', 1))
          const days = isRoom ? chooseNights : chooseDay
          const steps = [
            ...(delivery ? [() => tap(delivery)] : []),
            ...(is_meal ? [another] : []),
            ...(isBooked ? [days] : []),
            oneMore,
            ...takes,
          ]
          for (const step of steps) {
            await step(checkout)
            await flushPromises()
          }
          const posted = await submit()
          const wrong = posted ? differences(checkout, posted) : [layers.modals.at(-1)?.content ?? 'refused']
          found.push(
            ...wrong.map((what) => `${what}: type ${order_type}, ${is_meal && 'packages, '}${offer}`),
          )
          page.unmount()
          layers.modals.length = 0
        }
      }
    }
    expect(found).toEqual([])
  },
)

test('packages that are bought as a group cost what a group pays', async () => {
  const sku = skus.map((one) => ({ ...one, groups_price: '40.00' }))
  preview = {
    goods_list: [{ goods_id: 5, goods_name: '龙井', spec_type: 20, sku }],
    order_total_price: '40.00',
  }
  const goods = { goods_id: '5', goods_sku_id: '21', is_meal: '1', meal_together_buy: '1' }
  const checkout = await openCheckout({ ...goods, order_type: '2', group_id: '6', transport_type: '10' })
  const { page, tap, submit } = checkout
  await tap('增加', 1)
  expect(page.findAll('.package .price').map((price) => price.text())).toEqual(['¥40.00', '¥40.00'])
  expect((await submit())?.actual_pay_price).toBe('80.00')
})
