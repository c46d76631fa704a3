import { loadEnv } from 'vite'
import { buildSite } from './buildSite.ts'
import { root } from './setup.js'

/** `npm run build`: the web files, for the operator's server. */
await buildSite('dist', { root })
const { VITE_SITE_ROOT: backEnd } = loadEnv('production', root)
const place = backEnd ? `at ${backEnd}` : 'beside themselves, as VITE_SITE_ROOT is not set'
console.log(`\nThe web files are ready: dist. They look for the back end ${place}.\n`)
