import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { NumberKind } from '@/common/typedNumbers'
import NumberField from './NumberField.vue'

const open = (kind: NumberKind, modelValue: string, maxlength?: number) => {
  const field = mount(NumberField, {
    props: {
      kind,
      maxlength,
      modelValue,
      'onUpdate:modelValue': (value: string) => field.setProps({ modelValue: value }),
    },
  })
  const input = field.element as HTMLInputElement
  const write = async (text: string, cursor: number, event: Event) => {
    input.value = text
    input.setSelectionRange(cursor, cursor)
    input.dispatchEvent(event)
    await field.vm.$nextTick()
  }
  /** "<" and ">" delete what is before and behind the cursor. */
  const press = async (key: string) => {
    const cursor = input.selectionStart ?? 0
    const ahead = input.value.slice(0, key === '<' ? cursor - 1 : cursor)
    const behind = input.value.slice(key === '>' ? cursor + 1 : cursor)
    const isTyped = !'<>'.includes(key)
    const data = isTyped ? key : null
    const inputType = isTyped ? 'insertText' : 'deleteContent'
    const text = isTyped ? ahead + key : ahead
    await write(text + behind, text.length, new InputEvent('input', { data, inputType }))
  }
  return { field, input, write, press, sent: () => field.props('modelValue') }
}

test.each<[NumberKind, start: string, cursor: number, keys: string, stands: string, sent: string]>([
  ['amount', '100.00', 0, '>2', '2|00.00', '200.00'],
  ['amount', '1050', 1, '<2', '2|050', '2050'],
  ['amount', '18.00', 3, '35', '18.35|', '18.35'],
  ['amount', '12', 2, '.345', '12.34|', '12.34'],
  ['amount', '', 0, '.5', '.5|', '0.5'],
  ['amount', '0.50', 1, '<1', '1|.50', '1.50'],
  // A point in the wrong place can be taken away again.
  ['amount', '1050', 1, '.', '1.|050', '1.05'],
  ['amount', '1050', 1, '.<', '1|050', '1050'],
  ['amount', '1050.00', 2, '.', '10.|50.00', '10.50.00'],
  ['amount', '1050.00', 2, '.<', '10|50.00', '1050.00'],
  ['count', '1000', 0, '>2', '2|000', '2000'],
  ['count', '', 0, '1,000', '1,000|', '1000'],
  ['mobile', '13800000000', 0, '>1', '1|3800000000', '13800000000'],
  ['digits', '6217 **** 2608', 14, '<9', '6217 **** 2609|', '6217****2609'],
])('%s "%s" from %i on with the keys %s is "%s"', async (kind, start, cursor, keys, stands, sent) => {
  const { field, input, press, sent: value } = open(kind, start)
  input.setSelectionRange(cursor, cursor)
  for (const key of keys) await press(key)
  const place = input.selectionStart ?? 0
  expect(`${input.value.slice(0, place)}|${input.value.slice(place)}`).toBe(stands)
  expect(value()).toBe(sent)
  await field.trigger('blur')
  expect(input.value).toBe(sent)
})

test.each([
  [' 330106 19900101 001x 张三', '33010619900101001X'],
  ['33010619900101001X 330106199001010028', ''],
])('"%s", pasted into a field for an ID number, is "%s"', async (data, stands) => {
  const { field, input, sent } = open('id', '', 18)
  input.dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertFromPaste', data, cancelable: true }))
  await field.vm.$nextTick()
  expect([input.value, sent()]).toEqual([stands, stands])
})

test('what groups the digits takes no room from them', async () => {
  const { input, press } = open('id', '', 18)
  for (const key of '330106 1990') await press(key)
  expect(input.maxLength).toBe(19)
})

test('what its page writes takes the place of what was typed', async () => {
  const { field, input, press } = open('amount', '')
  for (const key of '1,280') await press(key)
  await field.setProps({ modelValue: '50.00' })
  expect(input.value).toBe('50.00')
})

test('parcels that are scanned one after the other stay apart, and one that was scanned twice counts once', async () => {
  const { field, input, press, sent } = open('parcel', '')
  for (const number of ['SF14100221', '773012345', '773012345']) {
    for (const key of number) {
      input.dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertText', data: key }))
      await press(key)
    }
    await field.trigger('keydown', { key: 'Enter' })
  }
  expect(sent()).toBe('SF14100221,773012345')
})
