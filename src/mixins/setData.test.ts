/*
 * Writes through `setData` on mounted components and reads the result back from the rendered text,
 * one tick later.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'

test('setData changes what the page shows, and only the members that it names', async () => {
  const page = mount({
    data: () => ({ options: { goods_id: 1, aid: 3 }, detail: null, count: 0 }),
    template: '{{ JSON.stringify($data) }}',
  })
  // `detail` starts as null, so its dotted key first puts an empty object there, while `aid` keeps
  // its 3.
  page.vm.setData({ 'options.goods_id': 7, 'detail.name': '片儿川', count: 2 })
  await page.vm.$nextTick()
  expect(JSON.parse(page.text())).toEqual({
    options: { goods_id: 7, aid: 3 },
    detail: { name: '片儿川' },
    count: 2,
  })
})

test('a page takes a whole answer, with members that it never declared', async () => {
  const page = mount({ template: '{{ "msg" in $.proxy ? $.proxy.msg : "" }}' })
  page.vm.setData({ code: 3, msg: '不在售' })
  await page.vm.$nextTick()
  expect(page.text()).toBe('不在售')
})
