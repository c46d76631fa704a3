import { Linter } from 'eslint'
import vue from 'eslint-plugin-vue'
import { expect, test } from 'vitest'
import { readSwitches } from './switchRule.js'

const rule = {
  plugins: { own: { rules: { switches: readSwitches as never } } },
  rules: { 'own/switches': ['error', 'is_open'] },
} satisfies Linter.Config

const found = (code: string, isVue = false) =>
  new Linter().verify(code, [...vue.configs['flat/base'], rule], isVue ? 'shop.vue' : 'shop.js').length

test.each([
  'if (shop.is_open) open()',
  'const isClosed = !shop?.is_open',
  'const isOpen = shop.is_open === 1',
  'const text = shop.is_open && "open"',
  'const text = (shop.is_open ?? 1) ? "open" : ""',
  'const { is_open: isOpen } = shop; const text = isOpen ? "open" : ""',
  'const textOf = ({ is_open }) => !is_open',
  'const isOpen = shop.is_open; if (isOpen) open()',
  'const open = shops.filter((shop) => shop.is_open)',
  'const isOpen = Boolean(shop.is_open)',
  'const isOpen = String(shop.is_open) === "1"',
  'const text = util.deepGet(setting, "shop.is_open") ? "open" : ""',
])('a switch is not taken as it came: %s', (code) => {
  expect(found(code)).toBe(1)
})

test('templates keep to it, too; what is read by isOn, handed on or asked for is fine', () => {
  expect(found('<template><p v-if="shop.is_open">{{ shop.is_open ? 1 : 2 }}</p></template>', true)).toBe(2)
  expect(found('<template><p v-if="isOn(shop.is_open)" :state="shop.is_open" /></template>', true)).toBe(0)
  expect(found('if (isOn(shop.is_open)) save({ is_open: shop.is_open })')).toBe(0)
  expect(found('const isKnown = shop.is_open !== undefined; if (this.is_open) open()')).toBe(0)
})
