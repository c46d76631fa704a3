/** `npm start`: the app and its back end at one address. */
import { installPackages, root, stop } from './setup.js'

installPackages()
// Built as for people, the app would ask the back end itself, past this server.
process.env.NODE_ENV = 'development'
const { createServer } = await import('vite')

let told
/** Vite starts the server anew when `.env.local` is written: another back end may take over. */
const tellShop = {
  name: 'tell-shop',
  configureServer({ config, httpServer }) {
    httpServer.once('listening', () => {
      const shop = config.env.VITE_SITE_ROOT || 'the sample shop'
      const news = `${shop}. Open http://127.0.0.1:${httpServer.address().port}${config.base}`
      if (news !== told)
        console.log(`\n  Tovalen ${told ? 'has changed over to' : 'is ready with'} ${news}\n`)
      told = news
    })
  },
}

const server = await createServer({ root, logLevel: 'warn', clearScreen: false, plugins: [tellShop] })
await server
  .listen()
  .catch(({ message }) =>
    stop(`Port ${server.config.server.port} can't be opened: ${message}. Name another one in PORT.`),
  )
