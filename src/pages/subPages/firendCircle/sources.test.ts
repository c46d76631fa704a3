import { expect, test } from 'vitest'
import { webAddress } from './sources'

test.each([
  ['a.cn', 'https://a.cn'],
  [' http://a.cn/湖?x=1 ', 'http://a.cn/湖?x=1'],
  ['面膜 5 片 http://a.cn/#/goods?id=1&by=2', 'http://a.cn/#/goods?id=1&by=2'],
  ['【面膜】https://a.cn/x', 'https://a.cn/x'],
  ['面膜 5 片 only now:http://a.cn/x?by=2 手慢无！', 'http://a.cn/x?by=2'],
  ['戳https://a.cn/x?by=2，手慢无', 'https://a.cn/x?by=2'],
  ['a.cn/?to=https://b.cn', 'https://a.cn/?to=https://b.cn'],
  ['javascript:alert(1)', ''],
  ['mailto:a@b.cn', ''],
  ['#小程序://拾光/直播', ''],
  ['周五八点直播', ''],
])('"%s" leads to "%s"', (typed, address) => {
  expect(webAddress(typed)).toBe(address)
})
