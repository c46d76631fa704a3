import { expect, test } from 'vitest'
import { briefAmount, fromCents, timesRate, toCents } from './money'

test.each([
  ['12.50', 1250],
  [19.9, 1990],
  ['0.1', 10],
  ['-3.005', -301],
  ['1.999', 200],
  ['.5', 50],
  ['12元', 1200],
  ['1,234.50', 123450],
  [0.1 + 0.2 - 0.3, 0],
  [1.005, 101],
  ['', 0],
  [undefined, 0],
])('%s counts %i cents', (amount, cents) => {
  expect(toCents(amount)).toBe(cents)
})

test.each([
  [0, '0.00'],
  [5, '0.05'],
  [-1250, '-12.50'],
  [-0, '0.00'],
  [11999.999999999998, '120.00'],
])('%s cents read %s', (cents, text) => {
  expect(fromCents(cents)).toBe(text)
})

test('a rate of an amount is exact to the cent', () => {
  expect([timesRate(1990, 3), timesRate(100, '0.285'), timesRate(12345, 0.85)]).toEqual([5970, 29, 10493])
})

test.each([
  ['9999.5', '9999.50', undefined],
  ['10000', '1.00', '万'],
  [123456, '12.35', '万'],
  ['x', '0.00', undefined],
])('%s reads %s%s in brief', (amount, value, unit) => {
  expect(briefAmount(amount)).toEqual({ value, unit })
})
