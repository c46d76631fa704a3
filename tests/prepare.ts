import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { buildSite } from '../scripts/buildSite.ts'
import { findBrowser } from '../scripts/setup.js'

declare module 'vitest' {
  interface ProvidedContext {
    /** Folder of the built app. */
    site: string
    /** Where the browser that all roads share can be reached. */
    browser: string
  }
}

const SITE = 'node_modules/.cache/roads'

/** Builds the app once, without the settings of this machine, and starts one browser for every file. */
export default async ({ provide }: TestProject) => {
  const [browser] = await Promise.all([
    chromium.launchServer({ executablePath: findBrowser() }),
    buildSite(SITE, { envPrefix: 'ROAD_' }),
  ])
  provide('site', SITE)
  provide('browser', browser.wsEndpoint())
  return () => browser.close()
}
