/*
 * Submits typed texts through CountPopup and checks that each gives either a confirmed number or a
 * notice, never both.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { hideToast, layers } from '@/platform/dialogs'
import CountPopup from './CountPopup.vue'

test.each([
  ['12', [[12]], undefined],
  ['0', [[0]], undefined],
  ['2份', [[2]], undefined],
  ['1.5', undefined, '请输入整数'],
  ['1e3', undefined, '请输入整数'],
  ['', undefined, '请输入整数'],
])('a typed count of "%s" is taken as %j', async (text, taken, notice) => {
  // The toast is shared state, so one left by an earlier row would be mistaken for this row's
  // notice.
  hideToast()
  const popup = mount(CountPopup, { global: { stubs: { PopupView: { template: '<div><slot /></div>' } } } })
  await popup.get('input').setValue(text)
  await popup.get('form').trigger('submit')
  expect([popup.emitted('confirm'), layers.toast?.title]).toEqual([taken, notice])
})
