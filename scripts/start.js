/** `npm start`: the app and its back end at one address. */
import { installPackages, root, stop } from './setup.js'

installPackages()
// Built as for people, the app would ask the back end itself, past this server.
process.env.NODE_ENV = 'development'
const { createServer } = await import('vite')
const server = await createServer({ root, logLevel: 'warn', clearScreen: false })
await server
  .listen()
  .catch(({ message }) =>
    stop(`Port ${server.config.server.port} can't be opened: ${message}. Name another one in PORT.`),
  )
const shop = server.config.env.VITE_SITE_ROOT || 'the sample shop'
console.log(`\n  Tovalen is ready with ${shop}. Open ${server.resolvedUrls.local[0]}\n`)
