import { expect, test } from 'vitest'
import { addressOf, withScannedText } from './webAddress'

test('a scanned text reaches the page whole', () => {
  const text = 'https://a.cn/x?a=1&b=50%#part'
  const address = withScannedText('https://shop.cn/scan?id=1', text)
  const asked = new URL(address)
  expect([asked.searchParams.get('result'), asked.searchParams.get('id')]).toEqual([text, '1'])
  expect(withScannedText('https://shop.cn/scan', 'A1')).toBe('https://shop.cn/scan?result=A1')
})

test('an address that is escaped once more than a page undoes is none for the next page either', () => {
  const escaped = [1, 2, 3].map((times) =>
    Array.from({ length: times }).reduce<string>(encodeURIComponent, 'https://a.cn/x'),
  )
  expect(escaped.map(addressOf)).toEqual(['https://a.cn/x', 'https://a.cn/x', ''])
})

test.each(['https://', 'http:// a.cn'])('"%s" is no address that a page could open', (mistyped) => {
  expect(addressOf(mistyped)).toBe('')
})
