/*
 * Checks the slots and goods of a flash sale at fixed moments, around the points where one state
 * turns into the next.
 */
import { expect, it } from 'vitest'
import { currentSlot, goodsState, secondsToBoundary, slotLabels, slotStatus, stockWords } from './flashSale'

/**
 * Without a zone the text is read as local time, which fits labels that are also made in local
 * days. Dividing by 1000 gives Unix seconds.
 */
const at = (time: string) => new Date(`2026-12-${time}:00`).getTime() / 1000
/**
 * Two hours long, with its start as a string.
 */
const slot = (time: string, given = {}) => ({ spike_time: String(at(time)), spike_end_time: 7200, ...given })

const slots = [slot('23T10:00'), slot('23T12:00')]

// At 12:00 the first slot has just reached its end and still counts as current, with 0 seconds
// left, although the second begins at that moment.
it.each([
  ['23T09:00', 0, 3600],
  ['23T11:30', 0, 1800],
  ['23T12:00', 0, 0],
  ['23T13:00', 1, 3600],
  ['23T14:01', -1, undefined],
])('at %s slot %i is the current one, for %j seconds', (time, place, seconds) => {
  expect(currentSlot(slots, at(time))).toBe(place)
  if (seconds !== undefined) expect(secondsToBoundary(slots[place], at(time))).toBe(seconds)
})

// The slot on the 24th is less than a day away but falls on the next calendar day, which decides
// the label. Further off, or in the past, the date takes the place of the state.
it.each([
  [slot('23T12:00'), '12:00', '未开始', 0],
  [slot('23T10:00'), '10:00', '抢购中', 1],
  [slot('23T10:00', { activity_status: 2 }), '10:00', '已结束', 2],
  [slot('24T08:00'), '明日 08:00', '未开始', 0],
  [slot('25T08:00'), '08:00', '12月25日', 0],
  [slot('22T08:00'), '08:00', '12月22日', 2],
])('the tab of %j reads %s, %s', (given, time, state, status) => {
  expect(slotLabels(given, at('23T11:30'))).toEqual({ time, state })
  expect(slotStatus(given, at('23T11:30'))).toBe(status)
})

// Before the sale the words use `stock`, so a `stk` of 0 doesn't mean sold out yet. Afterwards,
// goods that are left over still count as ended.
it.each([
  [0, { stock: 200, stk: 0 }, 0, '抢200份'],
  [1, { stk: '64' }, 1, '剩64份'],
  [1, { stk: '0' }, 2, '抢光了'],
  [2, { stk: 5 }, 2, '下次再来'],
] as const)('in status %i goods with %j are in state %i: %s', (status, given, state, words) => {
  const goods = { goods_id: 1, spike_id: 1, ...given }
  expect(goodsState(goods, status)).toBe(state)
  expect(stockWords(goods, state)).toBe(words)
})
