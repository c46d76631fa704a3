/** `npm start`: the app and its back end at one address. */
import { installPackages, root } from './setup.js'

installPackages()
const { createServer } = await import('vite')
const server = await createServer({ root, logLevel: 'warn', clearScreen: false })
await server.listen()
console.log(`\n  Tovalen is ready. Open ${server.resolvedUrls.local[0]}\n`)
