import { shallowMount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { store } from '@/store'
import { themeText } from '@/store/actions'
import App from './App.vue'

test.each([
  ['#FFFFFF', '#ddd', ['#333', 'rgb(140 140 140)'], ['#333', 'rgb(140 140 140)']],
  ['#1B1B3A', '#F5333F', ['#fff', '#1B1B3A'], ['#fff', '#F5333F']],
])('texts on and in the colours %s and %s can be read', (theme, help, ...expected) => {
  store.commit('setTheme', themeText(theme, help, '#333', '#337A68'))
  const app = shallowMount(App)
  const { style } = document.documentElement
  const read = (kind: string) => [`--on-${kind}`, `--${kind}-ink`].map((name) => style.getPropertyValue(name))
  expect([read('theme'), read('help')]).toEqual(expected)
  app.unmount()
})
