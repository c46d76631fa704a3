import { isRunnableDevEnvironment, runnerImport, type Connect, type Plugin } from 'vite'

type Server = typeof import('./server.ts')

const ENTRY = '/sample/server.ts'

/** Answers with the shop that `open` brings; a changed shop opens anew. */
const answer = (open: () => Promise<Server>): Connect.NextHandleFunction => {
  let shop: { from: Server; middleware: Connect.NextHandleFunction } | undefined
  return async (request, response, next) => {
    try {
      const server = await open()
      if (shop?.from !== server) shop = { from: server, middleware: server.sampleMiddleware() }
      shop.middleware(request, response, next)
    } catch (error) {
      next(error)
    }
  }
}

/** The sample back end inside the development server, where it follows changes, and inside the preview. */
export const sampleBackend = (): Plugin => ({
  name: 'sample-backend',
  configureServer({ environments: { ssr }, middlewares }) {
    if (!isRunnableDevEnvironment(ssr))
      throw new Error('The sample back end needs an environment that runs it.')
    middlewares.use(answer(() => ssr.runner.import<Server>(ENTRY)))
  },
  configurePreviewServer({ config, middlewares }) {
    const loading = runnerImport<Server>(`${config.root}${ENTRY}`, { root: config.root, configFile: false })
    middlewares.use(answer(async () => (await loading).module))
  },
})
