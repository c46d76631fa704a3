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
  ['amount', '', 0, '.5', '0.5|', '0.5'],
  ['amount', '0.50', 1, '<1', '1|.50', '1.50'],
  // A point in the wrong place can be taken away again.
  ['amount', '1050', 1, '.', '1.|050', '1.05'],
  ['amount', '1050', 1, '.<', '1|050', '1050'],
  ['amount', '1050.00', 2, '.', '10.|50.00', ''],
  ['amount', '1050.00', 2, '.<', '10|50.00', '1050.00'],
  ['count', '1000', 0, '>2', '2|000', '2000'],
  ['count', '', 0, '1,000', '1,000|', '1000'],
  ['quantity', '100', 1, '<2', '2|00', '200'],
  ['mobile', '13800000000', 0, '>1', '1|3800000000', '13800000000'],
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

test('a full field refuses the next key, wherever the cursor is', async () => {
  const id = '33010619900101001X'
  const { input, press, sent } = open('id', id, 18)
  input.setSelectionRange(3, 3)
  await press('9')
  expect([input.value, input.selectionStart, sent()]).toEqual([id, 3, id])
})

test.each([
  ['there', 5, 3],
  ['ahead of it', 1, 1],
  ['behind it', 20, 18],
])('a full field refuses what was composed in its middle, with the cursor %s', async (_, cursor, place) => {
  const id = '33010619900101001X'
  const { input, write, sent } = open('id', id, 18)
  const composed = `330AB${id.slice(3)}`
  const compose = { data: 'AB', inputType: 'insertCompositionText', isComposing: true }
  await write(composed, 5, new InputEvent('input', compose))
  expect([input.value, sent()]).toEqual([composed, id])
  await write(composed, cursor, Object.assign(new Event('compositionend'), { data: 'AB' }))
  expect([input.value, input.selectionStart, sent()]).toEqual([id, place, id])
})

test.each([
  ['330106199503120028', '3301906199503120028', '330106199503120028'],
  ['330106199503120028', '3301061995031200911', '330106199503120091'],
  // There was room for one of the two.
  ['33010619950312002', '3301980619950312002', '330190619950312002'],
])('%s, composed anew as %s, is %s', async (before, data, stands) => {
  const { field, input, write, sent } = open('id', before, 18)
  await field.trigger('compositionstart')
  const compose = { data, inputType: 'insertCompositionText', isComposing: true }
  await write(data, 19, new InputEvent('input', compose))
  await write(data, 5, Object.assign(new Event('compositionend'), { data }))
  expect([input.value, sent()]).toEqual([stands, stands])
})

test('a password takes digits alone', async () => {
  const { input, press, sent } = open('digits', '', 4)
  for (const key of '1x2345') await press(key)
  expect([input.value, sent()]).toEqual(['1234', '1234'])
})

test('a pasted text is cleaned first and cut last', async () => {
  const { input, write, sent } = open('id', '', 18)
  const paste = new InputEvent('input', { inputType: 'insertFromPaste' })
  await write(' 330106 19900101 001x 张三', 20, paste)
  expect([input.value, sent()]).toEqual(Array(2).fill('33010619900101001X'))
})

test('what its page writes takes the place of what was typed', async () => {
  const { field, input, press } = open('amount', '')
  for (const key of '1,280') await press(key)
  await field.setProps({ modelValue: '50.00' })
  expect(input.value).toBe('50.00')
})
