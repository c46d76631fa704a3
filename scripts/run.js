/** Runs a TypeScript file of this project: `node scripts/run.js phone/make.ts`. */
import { join } from 'node:path'
import { installPackages, root } from './setup.js'

installPackages()
const { runnerImport } = await import('vite')
await runnerImport(join(root, process.argv[2]), { root, configFile: false, logLevel: 'warn' })
