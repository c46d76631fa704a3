import { expect, test, vi } from 'vitest'
import { quotedPrice } from './quotedPrice'

test('a price counts for its own choice only, and an old answer never replaces a newer one', async () => {
  const answers: Record<string, (cents: number) => void> = {}
  const fetchQuote = vi.fn(
    (amount: string) =>
      new Promise<{ cents?: number }>((resolve) => (answers[amount] = (cents) => resolve({ cents }))),
  )
  const price = quotedPrice(fetchQuote)
  const [first, second] = [price.read('10'), price.read('20')]
  price.read('20')
  expect(fetchQuote).toHaveBeenCalledTimes(2)
  answers['20'](1900)
  await second
  answers['10'](900)
  await first
  expect([price.quote.cents, price.isFor('20'), price.isFor('10')]).toEqual([1900, true, false])
  price.forget()
  expect([price.quote.cents, price.isFor('20')]).toEqual([1900, false])
})

test('a price that did not come is known as lost until it is asked for again', async () => {
  const price = quotedPrice((_amount: string) => Promise.reject<{ cents?: number }>(undefined))
  await price.read('10').catch(() => undefined)
  expect(price.isLost).toBe(true)
})
