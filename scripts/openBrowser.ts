import { chromium } from 'playwright-core'
import { findBrowser } from './setup.js'

/**
 * Without these Chromium builds a hidden search popup for every window, which costs more than the pages that are
 * tested. The rest is what Playwright turns off itself: only the last such list counts.
 */
const UNUSED = [
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'AimEnabled',
  'HttpsUpgrades',
  'MediaRouter',
  'OptimizationHints',
  'PaintHolding',
]

export const openBrowser = (args: string[] = []) =>
  chromium.launch({
    executablePath: findBrowser(),
    args: [`--disable-features=${UNUSED.join(',')}`, ...args],
  })
