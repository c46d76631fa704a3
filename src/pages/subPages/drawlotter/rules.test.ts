import { expect, test } from 'vitest'
import type { Lottery, LotteryPeriod } from './api'
import {
  actionsOf,
  codesOf,
  drawRule,
  friendCodes,
  paddedNotes,
  reviewRule,
  savingOf,
  secondsLeft,
  shortcutsOf,
  stateOf,
  statusOf,
  type Layout,
} from './rules'

const NOW = new Date(2026, 11, 24, 10).getTime()
const later = (seconds: number) => NOW / 1000 + seconds
const period: LotteryPeriod = {
  luck_period_id: 12,
  period_state: 2,
  start_time: NOW - 60_000,
  lottery_time: NOW + 90_000,
}
const lottery = (given: Partial<Lottery> = {}): Lottery => ({
  luck_id: 31,
  luck_mode: 1,
  luck_state: 2,
  luck_begin_time: '12月26日 20:00',
  luck_begin_number: 8,
  luck_start_time: later(-60),
  luck_end_time: String(later(45)),
  enjoyed_num: '3',
  ...given,
})

interface Case {
  name: string
  record: Partial<Lottery>
  its?: LotteryPeriod
  layout?: Layout
  shows: [seconds: number | undefined, status: string | undefined, ...actions: string[]]
}

test.each<Case>([
  { name: 'that runs', record: {}, shows: [45, '抽奖倒计时', 'invite'] },
  {
    name: 'that has not opened, though the clock of the phone is past its start',
    record: { luck_state: '3', subscribe_start: '0' },
    shows: [0, '距抽奖开始', 'remind'],
  },
  {
    name: 'with a reminder',
    record: { luck_state: 3, subscribe_start: 1, luck_start_time: later(5) },
    shows: [5, '距抽奖开始', 'reminded'],
  },
  {
    name: 'that waits for people',
    record: { luck_mode: '2' },
    shows: [45, '已参与3人', 'invite'],
  },
  { name: 'that was won', record: { luck_state: 1, my_luck_code: 'LK1' }, shows: [0, '活动已结束', 'prize'] },
  { name: 'that was lost', record: { luck_state: 1, luck_mode: 3 }, shows: [0, '活动已结束', 'closed'] },
  {
    name: 'whose period runs, and friends bring nothing',
    record: { periods: [period], luck_state: 3 },
    its: period,
    shows: [90, '抽奖倒计时'],
  },
  { name: 'opened without its period', record: { periods: [period] }, shows: [undefined, undefined] },
  {
    name: 'opened without its period in the second layout',
    record: { periods: [period] },
    layout: 'second',
    shows: [undefined, '抽奖进行中', 'review', 'invite'],
  },
  {
    name: 'lost in the second layout',
    record: { luck_state: 1 },
    layout: 'second',
    shows: [0, undefined, 'review', 'closed', 'invite'],
  },
])('a lottery $name', ({ record, its, layout = 'first', shows }) => {
  const one = lottery(record)
  const state = stateOf(one, its)
  const status = statusOf(one, state, layout, NOW)?.text
  expect([secondsLeft(one, its, NOW), status, ...actionsOf(one, state, layout)]).toEqual(shows)
})

test('the draw is told by its mode, with the time of its period', () => {
  expect(drawRule(lottery())).toBe('12月26日 20:00自动开奖')
  expect(drawRule(lottery({ periods: [period] }), period)).toBe('2026年12月24日 10:01自动开奖')
  expect(drawRule(lottery({ luck_mode: 3, hand_text: '直播开奖' }))).toBe('直播开奖')
  expect(drawRule(lottery({ luck_mode: 3, hand_text: '直播开奖' }), undefined, 'second')).toBe('手动开奖')
  expect(reviewRule(lottery(), { ...period, lottery_time: later(60) })).toBe('12月24 10:01自动开奖')
})

test.each<[Layout, object, string]>([
  ['first', { savings_price: '8.00' }, '8.00'],
  ['first', { savings_price: -1 }, ''],
  ['first', {}, ''],
  ['second', { goods_price: '12.80', member_price: '9.90' }, '2.9'],
  ['second', { goods_price: '12.80', member_price: '12.80' }, ''],
  ['second', { goods_price: '12.80' }, ''],
])('in the %s layout goods with %o save "%s"', (layout, goods, saving) => {
  expect(savingOf({ goods_id: 1, goods }, layout)).toBe(saving)
})

test.each([
  ['a member', { is_vip: 1 }, { each: 2, most: 10 }],
  ['a member where that brings nothing', { is_vip: 1, luck_vip_right: 0 }, { each: 1, most: 5 }],
  ['anybody else', { is_vip: '' }, { each: 1, most: 5 }],
])('friends bring %s his own number of codes', (_, record, codes) => {
  const all = { luck_give_number: 1, luck_code_max: 5, luck_vip_invite: 2, luck_vip_invite_max: 10 }
  expect(friendCodes(lottery({ ...all, luck_vip_right: 1, ...record }))).toEqual(codes)
})

test('two notes take turns as three, and a later share button loses its own word', () => {
  const [a, b] = [{ note: 'A' }, { note: 'B' }]
  expect(paddedNotes([a, b])).toEqual([a, b, a])
  expect(paddedNotes([])).toEqual([])
  const [orders, share] = [
    { input: '订单', image: '', type: '3' },
    { input: '赚佣金', image: '', type: '5' },
  ]
  expect(shortcutsOf([orders, share]).map(({ input }) => input)).toEqual(['订单', '分享'])
  expect(shortcutsOf([share, orders])[0].input).toBe('赚佣金')
})

test('codes come as a list, or numbered with their count beside them', () => {
  const code = { qrcode: 'a.png' }
  expect(codesOf([code])).toEqual([code])
  expect(codesOf({ 0: code, surplus_number: 1 })).toEqual([code])
  expect(codesOf()).toEqual([])
})
