import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { NumberKind } from '@/common/typedNumbers'
import NumberField from './NumberField.vue'

const open = (kind: NumberKind, maxlength?: number) => {
  const props: Record<string, unknown> = { kind, maxlength, modelValue: '' }
  const field = mount(NumberField, { props })
  const input = field.find('input')
  const handed = () => field.emitted<[string]>('update:modelValue')?.at(-1)?.[0]
  const type = async (text: string) => {
    await input.setValue(text)
    await field.setProps({ modelValue: handed() })
    return [handed(), field.element.value]
  }
  return { field, type }
}

test('a comma stands until the field is left, and means the same all the time', async () => {
  const { field, type } = open('amount')
  expect(await type('1,28')).toEqual(['1.28', '1,28'])
  expect(await type('1,280')).toEqual(['1280', '1,280'])
  await field.trigger('blur')
  expect(field.element.value).toBe('1280')
  await type('1,280')
  await field.setProps({ modelValue: '50.00' })
  expect(field.element.value).toBe('50.00')
})

test('the limit of length comes after the reading', async () => {
  expect(await open('id', 18).type(' 33010619900101001X')).toEqual(Array(2).fill('33010619900101001X'))
  expect(await open('digits', 4).type('12345')).toEqual(['1234', '1234'])
})
