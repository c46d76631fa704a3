import { expect, test } from 'vitest'
import { distanceText, roughDistanceText } from './distance'

test.each([
  [0.35, '350m', '350m'],
  ['0.57', '570m', '570m'],
  [0.29, '290m', '290m'],
  [0.005, '5m', ''],
  [1, '1km', '1.00km'],
  ['1.2', '1.2km', '1.20km'],
  [12.3456, '12.3456km', '12.34km'],
  ['', '', ''],
  [undefined, '', ''],
])('%s kilometres read "%s", and roughly "%s"', (distance, text, rough) => {
  expect([distanceText(distance), roughDistanceText(distance)]).toEqual([text, rough])
})
