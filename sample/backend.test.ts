import { expect, test } from 'vitest'
import { collectRoutes, createBackend } from './backend'

test('a route answers in either case, and belongs to one theme', () => {
  expect(createBackend()('SETTING/Index', { params: {} }).code).toBe(1)
  const [one, two] = [{ routes: { 'note/lists': () => [] } }, { routes: { 'Note/Lists': () => [] } }]
  expect(() => collectRoutes({ 'one.ts': one, 'two.ts': two })).toThrow('one.ts and two.ts')
})
