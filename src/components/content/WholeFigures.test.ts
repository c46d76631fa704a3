import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import WholeFigures from './WholeFigures.vue'

test.each([
  ['满50随机减1-30元', ['满50', '随机', '减1-30元']],
  ['300积分 + 12015.5元', ['300积分', '12015.5元']],
  ['有效期:2026.12.26-2027.01.25', ['2026.12.26', '2027.01.25']],
  ['2026年12月26日 08:00 至 2027-12-31 23:59，每周一到周五', ['2026年12月26日 08:00', '2027-12-31 23:59，']],
  ['满60元可用', ['满60元', '可用']],
])('%s breaks between its figures only', (text, whole) => {
  const view = mount(WholeFigures, { props: { text } })
  expect(view.text()).toBe(text)
  expect(view.findAll('.unbroken').map((part) => part.text())).toEqual(whole)
})
