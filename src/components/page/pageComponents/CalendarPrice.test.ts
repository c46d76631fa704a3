import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import CalendarPrice from './CalendarPrice.vue'

test.each([
  ['where the first day is free', [], '1月'],
  ['at the chosen day', ['20270203'], '2月'],
])(
  'on the last day of a month the calendar opens %s, until another month is tapped',
  async (_, value, month) => {
    const customDayData = [
      { id: '20261231', kucun: 0 },
      { id: '20270101', kucun: 6 },
      { id: '20270203', kucun: 6 },
    ]
    const props = { minDate: '2026-12-31', maxDate: '2027-06-30', customDayData, value }
    const calendar = mount(CalendarPrice, { props })
    expect(calendar.get('.months .active b').text()).toBe(month)
    await calendar.get('.months button').trigger('click')
    expect(calendar.get('.months .active b').text()).toBe('12月')
  },
)
