import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createGoods } from '../../../../sample/records/goods'
import GoodsListV2 from './GoodsListV2.vue'

const far = createGoods({ goods_name: '远', width: '3', stock_num: 0, line_price: '50.00' })
const near = createGoods({
  goods_name: '近',
  width: '0.35',
  is_step_price: 1,
  is_member_price: 1,
  coupon_price: '2.00',
  dealer_tip: 1,
  dealer_money: '0.00',
  line_price: '40.00',
  goods_sales: 12,
})

const everything = { line_price: '2', goods_sales: '2', buybtn: '1', btntext: '立即购买', charges: '1' }

const mountList = (params = {}, itemStyle = {}) =>
  mount(GoodsListV2, { props: { params, itemStyle, itemData: [far, near] } })

const names = (list: ReturnType<typeof mountList>) => list.findAll('h3').map((name) => name.text())

it('goes to the nearby order and back, telling distances meanwhile', async () => {
  const list = mountList({ goodstitle: '1', newest: '1', prior: '2', sortcustom: 'sales' })
  expect(list.findAll('header button').map((button) => button.text())).toEqual(['附近', '最热'])
  expect(names(list)).toEqual(['近', '远'])
  expect(list.text()).toContain('350m')
  await list.findAll('header button')[1].trigger('click')
  expect(names(list)).toEqual(['远', '近'])
  expect(list.text()).not.toContain('350m')
})

it.each([
  ['1', ['起', '￥40.00', '已售12', '会员', '立即购买'], []],
  ['2', ['起', '￥40.00', '已售12', '会员', '立即购买'], []],
  ['3', ['起', '￥40.00', '已售12', '会员'], ['立即购买']],
  ['5', ['起'], ['￥40.00', '已售12', '会员', '立即购买']],
  ['4', ['￥40.00', '已售12', '会员', '0.00'], ['起', '立即购买']],
])('display "%s" shows %j and not %j', (display, shown, hidden) => {
  const text = mountList({}, { ...everything, display }).text()
  for (const part of shown) expect(text).toContain(part)
  for (const part of hidden) expect(text).not.toContain(part)
})

it.each([
  [{ titlestyle: '3', thumb: { file_path: 'a.png' } }, false, false],
  [{ thumb: { file_path: 'a.png' } }, true, true],
  [{ thumb: { file_path: 'default_picture.png' } }, true, false],
  [{ goodstitle: '2', thumb: { file_path: 'a.png' } }, false, false],
])('header of %j: title %s, advert picture %s', (given, hasTitle, hasAdvert) => {
  const list = mountList({ goodstitle: '1', maintext: '好物', advertisement: '1', ...given })
  expect(list.find('header h2').exists()).toBe(hasTitle)
  expect(list.find('header img').exists()).toBe(hasAdvert)
})

it('marks what has run out, also goods that tell no stock', () => {
  const itemData = [far, near, { ...near, stock_num: undefined }]
  const list = mount(GoodsListV2, { props: { params: { soldout: '1' }, itemData } })
  expect(list.findAll('article').map((card) => card.find('[alt=已售罄]').exists())).toEqual([
    true,
    false,
    true,
  ])
})
