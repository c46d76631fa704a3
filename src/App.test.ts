import { shallowMount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { inkOf } from '@/common/colors'
import { store } from '@/store'
import { themeText } from '@/store/actions'
import App from './App.vue'

test.each([
  ['#FFFFFF', '#ddd', ['#333', inkOf('#FFFFFF')], ['#333', inkOf('#ddd')]],
  ['#1B1B3A', '#F5333F', ['#fff', '#1B1B3A'], ['#fff', inkOf('#F5333F')]],
])('texts on and in the colours %s and %s can be read', (theme, help, ...expected) => {
  store.commit('setTheme', themeText(theme, help, '#333', '#337A68'))
  const app = shallowMount(App)
  const { style } = document.documentElement
  const read = (kind: string) => [`--on-${kind}`, `--${kind}-ink`].map((name) => style.getPropertyValue(name))
  expect([read('theme'), read('help')]).toEqual(expected)
  app.unmount()
})
