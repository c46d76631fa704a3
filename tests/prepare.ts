import type { TestProject } from 'vitest/node'
import { buildSite } from '../scripts/buildSite.ts'

declare module 'vitest' {
  interface ProvidedContext {
    /** Folder of the built app. */
    site: string
  }
}

const SITE = 'node_modules/.cache/roads'

/** Builds the app once for every road. */
export default async ({ provide }: TestProject) => {
  await buildSite(SITE, { mode: 'sample' })
  provide('site', SITE)
}
