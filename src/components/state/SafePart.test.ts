/*
 * Mounts a page of three rows, the second without a user, and checks that SafePart drops that row
 * alone. The cases throw in different places: in a child's render, in a child's data, and in the
 * slot's own markup, which SafePart runs itself.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import SafePart from './SafePart'

interface Row {
  id: number
  user?: { name: string }
}
/**
 * Throws for a row without a user; the exclamation mark silences the type checker and checks
 * nothing at run time.
 */
const name = (row: Row) => row.user!.name

const props = { row: { type: Object, required: true } }
const Card = { props, methods: { name }, template: '<i>{{ name(row) }}</i>' }
const Form = {
  props,
  data: ({ row }: { row: Row }) => ({ name: name(row) }),
  template: '<i>{{ name }}</i>',
}

test.each([
  ['its template', '<Card :row="row" />'],
  ['its first data', '<Form :row="row" />'],
  ['the markup of the page', '<i>{{ name(row) }}</i>'],
])('a row that stumbles in %s is left out, and the page goes on', async (_, markup) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // An empty name makes a row without a user.
  const rows = (...names: string[]): Row[] =>
    names.map((name, id) => ({ id, user: name ? { name } : undefined }))
  const page = mount({
    components: { Card, Form, SafePart },
    data: () => ({ rows: rows('a', '', 'c') }),
    methods: { name },
    template: `<SafePart v-for="row in rows" :key="row.id">${markup}</SafePart>`,
  })
  expect(page.text()).toBe('ac')
  await page.setData({ rows: [...rows('a', '', 'c'), { id: 4, user: { name: 'd' } }] })
  expect(page.text()).toBe('acd')
})
