/*
 * Mounts the stepper with a value and collects the numbers it asks for in `input` events. The
 * parent has the last word: until a test answers with `setProps`, the field ends up showing what
 * the props say, so the tables expect the old value after a tap or a blur. With no limits given,
 * 999 is the upper bound.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import GoodInputNumber from './GoodInputNumber.vue'

const open = (props: object) => {
  const stepper = mount(GoodInputNumber, { props })
  const [minus, plus] = stepper.findAll('button')
  const field = stepper.get('input')
  return { stepper, minus, plus, field, asked: () => stepper.emitted('input')?.flat() ?? [] }
}

test.each([
  { props: { value: 0 }, minus: [], plus: [1] },
  { props: { value: '3' }, minus: [2], plus: [4] },
  { props: { value: 1, min: 1 }, minus: [], plus: [2] },
  { props: { value: 999 }, minus: [998], plus: [] },
  // One less is still too much.
  { props: { value: 1005 }, minus: [], plus: [] },
  { props: { value: 3, step: 5 }, minus: [], plus: [8] },
])('with $props "-" asks for $minus and "+" for $plus', async ({ props, minus, plus }) => {
  // Each button gets a mount of its own, so the event of one tap cannot count for the other.
  for (const [name, expected] of Object.entries({ minus, plus })) {
    const { [name as 'minus']: button, field, asked } = open(props)
    await button.trigger('click')
    expect(asked()).toEqual(expected)
    expect(field.element.value).toBe(String(props.value))
  }
})

test.each([
  { typed: '12', asked: [12], left: '2' },
  { typed: '', asked: [], left: '2' },
  { typed: '0', asked: [0], left: '2' },
  { typed: '3份', asked: [3], left: '2' },
  { typed: '３', asked: [3], left: '2' },
  { typed: '3件 128.00元', asked: [3], left: '2' },
  { typed: '1.234', asked: [1.23], left: '2' },
  { typed: '1000', asked: [999], left: '2' },
  { typed: 'x', asked: [], left: '2' },
])('typing "$typed" and leaving the field asks for $asked', async ({ typed, asked: expected, left }) => {
  const { field, asked } = open({ value: 2 })
  await field.setValue(typed)
  await field.trigger('blur')
  // One turn of the event loop lets queued promises and renders finish before the field is read.
  await new Promise((resolve) => setTimeout(resolve))
  expect(asked()).toEqual(expected)
  expect(field.element.value).toBe(left)
})

test('an answer to the first digits changes nothing under the cursor', async () => {
  const { stepper, field, plus } = open({ value: 105 })
  await field.setValue('05')
  await stepper.setProps({ value: 5 })
  expect(field.element.value).toBe('05')
  // The tap on plus counts on from the confirmed 205, and from then on the field follows the prop
  // again, to 206.
  await field.setValue('205')
  await stepper.setProps({ value: 205 })
  await plus.trigger('click')
  await stepper.setProps({ value: 206 })
  expect(field.element.value).toBe('206')
})
