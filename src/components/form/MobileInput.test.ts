import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import MobileInput from './MobileInput.vue'

test.each([
  ['13800000000', '13800000000'],
  ['+86 138-0000-0000', '13800000000'],
  ['0086 13800000000', '13800000000'],
  ['86100000000', '86100000000'],
  ['138000000001', '13800000000'],
  ['abc', ''],
])('%j arrives as %j', async (text, mobile) => {
  const input = mount(MobileInput)
  const field = input.find('input')
  await field.setValue(text)
  expect(input.emitted('update:modelValue')).toEqual([[mobile]])
  expect(field.element.value).toBe(mobile)
})
