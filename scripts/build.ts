import { buildSite } from './buildSite.ts'
import { root } from './setup.js'

/** `npm run build`: the web files, for the operator's server. */
await buildSite('dist', { root })
console.log('\nThe web files are ready: dist.\n')
