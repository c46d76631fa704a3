import { config } from '@vue/test-utils'
import { beforeEach } from 'vitest'
import { installMain } from './mixins/mainMixin'
import { installPageHooks } from './mixins/pageHooks'

// Every component under test finds on itself what the app gives it.
config.global.plugins = [installPageHooks, installMain]

beforeEach(() => {
  localStorage.clear()
  history.replaceState(null, '', '#/')
})
