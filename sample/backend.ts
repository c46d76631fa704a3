import { createShop } from './shop.ts'
import { Done, Refusal, type Call, type Route, type Theme } from './theme.ts'

export interface Envelope {
  code: number
  msg: string
  data: unknown
}

const themes = import.meta.glob<Theme>(['./themes/*.ts', './themes/*/index.ts', '!**/*.test.ts'], {
  eager: true,
  import: 'default',
})

/** By lower-case name: the app's pages spell some routes in two ways. */
export const collectRoutes = (given: Record<string, Theme | undefined>) => {
  const routes = new Map<string, { route: Route; file: string }>()
  for (const [file, theme] of Object.entries(given)) {
    if (!theme) throw new Error(`${file} has to export its theme by default.`)
    for (const [name, route] of Object.entries(theme.routes ?? {})) {
      const taken = routes.get(name.toLowerCase())
      if (taken) throw new Error(`Two themes answer "${name}": ${taken.file} and ${file}.`)
      routes.set(name.toLowerCase(), { route, file })
    }
  }
  return routes
}

const routes = collectRoutes(themes)

export const createBackend = (shop = createShop()) => {
  for (const theme of Object.values(themes)) theme.compose?.(shop)
  return (route: string, call: Omit<Call, 'shop' | 'user'>): Envelope => {
    const handler = routes.get(route.toLowerCase())?.route
    if (!handler) return { code: 0, msg: `暂不支持的接口：${route}`, data: null }
    try {
      for (const theme of Object.values(themes)) theme.pass?.(shop)
      const answer = handler({ ...call, shop, user: shop.userOf(call.params.token) })
      if (answer instanceof Done) return { code: 1, msg: answer.msg, data: answer.data }
      return { code: 1, msg: 'success', data: answer ?? null }
    } catch (error) {
      if (error instanceof Refusal) return { code: error.code, msg: error.message, data: error.data }
      throw error
    }
  }
}

/** The shop as people try it by hand; tests arrange what they need. */
export const createLivelyBackend = (shop = createShop()) => {
  const backend = createBackend(shop)
  for (const theme of Object.values(themes)) theme.history?.(shop)
  return backend
}
