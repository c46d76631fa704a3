import { config } from '@vue/test-utils'
import { beforeEach } from 'vitest'
import { installMain } from './mixins/mainMixin'
import { installPageHooks } from './mixins/pageHooks'
import { installSafeData } from './mixins/safeData'

// Every component under test finds on itself what the app gives it.
config.global.plugins = [installPageHooks, installSafeData, installMain]

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  history.replaceState(null, '', '#/')
})
