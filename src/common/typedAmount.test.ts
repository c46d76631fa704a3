import { expect, test } from 'vitest'
import { typedAmount } from './typedAmount'

test.each([
  ['12.', '12.'],
  ['12.345', '12.34'],
  ['1.2.3', '1.2'],
  ['12。5', '12.5'],
  ['12,5', '12.5'],
  ['¥1,234,000.50', '1234000.50'],
  ['-8元', '8'],
])('%s is taken as %s', (text, amount) => {
  expect(typedAmount(text)).toBe(amount)
})
