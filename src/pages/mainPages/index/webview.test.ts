import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { OpenPage } from '@/platform/pages'
import WebViewPage from './webview.vue'

const once = encodeURIComponent
test.each([
  [once('https://a.cn/x?a=1&b=2'), 'https://a.cn/x?a=1&b=2'],
  ['https://a.cn/x', 'https://a.cn/x'],
  [once(once('https://a.cn/50%')), 'https://a.cn/50%'],
  [once('javascript:alert(1)'), undefined],
  [once(' JavaScript:alert(1)'), undefined],
  ['data:text/html,x', undefined],
  ['', undefined],
])('the link %s shows %s', async (link, address) => {
  const $page = new OpenPage(`pages/mainPages/index/webview?link=${link}`)
  const page = mount(WebViewPage, { global: { mocks: { $page } } })
  $page.run('load', $page.options)
  await page.vm.$nextTick()
  expect(page.findAll('iframe').map((frame) => frame.attributes('src'))).toEqual(address ? [address] : [])
})
