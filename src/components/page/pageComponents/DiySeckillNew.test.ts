import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import DiySeckillNew from './DiySeckillNew.vue'

const START = new Date('2026-12-23T11:59:00').getTime()
const now = START / 1000
const goods = { goods_id: 9, spike_id: 5, goods_name: '龙井', price: '9.9', stock: 10, stk: 10 }
const itemStyle = { text: '秒杀', countdown: '1', display: '1', name: '1', price: '1' }

beforeEach(() => vi.useFakeTimers({ now: START }))
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const period = (start_time: number, end_time: number) => ({ start_time, end_time, data: [goods] })
const mountPeriod = (itemData: object, style = itemStyle) =>
  mount(DiySeckillNew, { props: { params: { activitytype: '1' }, itemStyle: style, itemData } })

it('counts to the start, then to the end, even when both take as long, and rests', async () => {
  const block = mountPeriod(period(now + 60, now + 120))
  await block.vm.$nextTick()
  const reads = [block.text()]
  for (let minute = 0; minute < 3; minute++) {
    await vi.advanceTimersByTimeAsync(60_000)
    reads.push(block.text())
  }
  expect(reads[0]).toMatch(/距本场开始00:01:00.*未开始/)
  expect(reads[1]).toMatch(/距本场结束00:01:00.*马上抢/)
  expect(reads[2]).toMatch(/本场已结束00:00:00.*已结束/)
  expect(reads[3]).toBe(reads[2])
  expect(vi.getTimerCount()).toBe(0)
})

it('refuses a tap on a sale that has run out unnoticed', async () => {
  const refuse = vi.spyOn(app, 'showError').mockReturnValue(undefined)
  const open = vi.spyOn(app, 'navigationTo').mockReturnValue(undefined)
  const block = mountPeriod(period(now - 60, now + 60), { ...itemStyle, countdown: '2' })
  await block.get('article').trigger('click')
  expect(open).toHaveBeenCalledWith({
    url: 'pages/subPages/goods/index/index',
    query: { goods_id: 9, spike_id: 5 },
  })
  await vi.advanceTimersByTimeAsync(61_000)
  await block.get('article').trigger('click')
  expect(refuse).toHaveBeenCalledWith('该秒杀活动已结束！')
  expect(open).toHaveBeenCalledTimes(1)
})

const slot = (time: number, name: string) => ({
  spike_time: time,
  spike_end_time: 7200,
  spikeList: [{ ...goods, goods_name: name }],
})

it('follows the slots, and keeps the chosen one when the page is refreshed', async () => {
  const data = [slot(now - 7140, '十点'), slot(now + 60, '十二点'), slot(now + 7260, '两点')]
  const params = { activitytype: '2' }
  const block = mount(DiySeckillNew, { props: { params, itemStyle, itemData: { data } } })
  expect(block.get('h3').text()).toContain('十点')

  await block.findAll('.slots button')[2].trigger('click')
  await block.setProps({ itemData: { data: [data[1], { ...data[2], is_distribution: 1 }] } })
  expect(block.get('h3').text()).toContain('两点')

  await vi.advanceTimersByTimeAsync(62_000)
  expect(block.get('h3').text()).toBe('抢购中十二点')
  block.unmount()
  expect(vi.getTimerCount()).toBe(0)
})

it('calls the slot of the morning by its hour when the phone has slept over midnight', () => {
  const data = [slot(now + 22 * 3600, '早市')]
  const $page = new OpenPage('pages/mainPages/index/index')
  const props = { params: { activitytype: '2' }, itemStyle, itemData: { data } }
  const block = mount(DiySeckillNew, { props, global: { mocks: { $page } } })
  const tab = block.get('.slots button')
  expect(tab.text()).toBe('明日 09:59未开始')
  vi.setSystemTime(START + 20 * 3600_000)
  $page.run('show')
  return block.vm.$nextTick(() => expect(tab.text()).toBe('09:59未开始'))
})

it('shows the slot that runs when the phone has slept and nobody has chosen another one', async () => {
  const tonight = slot(now + 24 * 3600, '夜市')
  const props = {
    params: { activitytype: '2' },
    itemStyle,
    itemData: { data: [slot(now - 60, '夜市'), tonight] },
  }
  const block = mount(DiySeckillNew, { props })
  vi.setSystemTime(START + 10 * 3600_000)
  document.dispatchEvent(new Event('visibilitychange'))
  await block.setProps({ itemData: { data: [slot(now + 9 * 3600, '早市'), tonight] } })
  expect(block.get('h3').text()).toContain('早市')
  block.unmount()
})
