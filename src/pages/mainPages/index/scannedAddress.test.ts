import { expect, test } from 'vitest'
import { withScannedText } from './scannedAddress'

test('a scanned text reaches the page whole', () => {
  const text = 'https://a.cn/x?a=1&b=50%#part'
  const address = withScannedText('https://shop.cn/scan?id=1', text)
  // The web view's route is decoded twice before the page is asked for.
  const asked = new URL(decodeURIComponent(address))
  expect([asked.searchParams.get('result'), asked.searchParams.get('id')]).toEqual([text, '1'])
  expect(withScannedText('https://shop.cn/scan', 'A1')).toBe('https://shop.cn/scan?result=A1')
})
