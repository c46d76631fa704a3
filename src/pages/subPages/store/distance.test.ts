import { expect, test } from 'vitest'
import { distanceText } from './distance'

test.each([
  [0.005, ''],
  ['0.53', '530m'],
  [0.29, '290m'],
  [1, '1.00km'],
  [12.3456, '12.34km'],
  [-1, ''],
  [undefined, ''],
])('%s kilometres read %s', (distance, text) => {
  expect(distanceText(distance)).toBe(text)
})
