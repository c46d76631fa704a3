/*
 * Checks what the card, the distance text, the markers and the map's frame make of a delivery
 * record.
 */
import { expect, test } from 'vitest'
import { cardOf, distanceToBuyer, frameOf, hasEnded, markersOf } from './delivery'

// After the state come the expected time line, whether the courier shows, whether receipt can be
// confirmed, and whether the delivery has ended. In gotoed the last two are both true.
test.each([
  ['geted', '下单时间： --', true, false, false],
  ['gotoed', '送达时间： --', false, true, true],
  ['completed', '送达时间： --', false, false, true],
  ['cancel', '下单时间： --', false, false, true],
  ['', '', false, false, false],
])('the card of a delivery in state "%s"', (status, time, hasCourier, asksForReceipt, isOver) => {
  const card = cardOf({ status, add_time: 17666666666 })
  expect([card.timeStr, card.riderVisible, card.btnReceivingVisible]).toEqual([
    time,
    hasCourier,
    asksForReceipt,
  ])
  expect(hasEnded({ status })).toBe(isOver)
})

// Trailing zeros go, and a missing width counts as 0.
test.each([
  ['0.25', '250m'],
  [1, '1km'],
  ['2.000', '2km'],
  [undefined, '0m'],
])('a courier %s kilometres away', (width, text) => {
  expect(distanceToBuyer({ width })).toBe(text)
})

// The address at 0, 0 counts as having no place, so it is absent from both markers and frame. The
// frame is built from latitude and longitude even though the marker stands at the begin_ place.
test('the second kind of delivery names another courier, whose place frames nothing', () => {
  const delivery = {
    status: 'geted',
    type: '2',
    begin_username: '小周',
    real_name: '陈师傅',
    begin_lat: '30.1',
    begin_lng: '120.1',
    latitude: '30.2',
    longitude: '120.2',
    end_lat: 0,
    end_lng: 0,
  }
  expect(cardOf(delivery).riderName).toBe('小周')
  expect(markersOf(delivery).map(({ lat }) => lat)).toEqual(['30.1'])
  expect(frameOf(delivery)).toEqual([{ lat: '30.2', lng: '120.2' }])
})
