import type { PageLink, PageRoute } from '@/config/pageTable'

export type LoadOptions = Record<string, string>

/** What a page is told by whoever opens it. What is empty is left out; the number 0 is not. */
export type Query = Record<string, string | number | null | undefined>

/**
 * A route's options exactly as its opener wrote them: nothing is decoded and "+" stays "+", since pages decode
 * for themselves, some of them twice.
 */
export const parseRoute = (url: string) => {
  const text = url.replace(/^\//, '')
  const cut = text.indexOf('?')
  const route = cut < 0 ? text : text.slice(0, cut)
  const options: LoadOptions = {}
  for (const pair of cut < 0 ? [] : text.slice(cut + 1).split('&')) {
    const equals = pair.indexOf('=')
    const key = equals < 0 ? pair : pair.slice(0, equals)
    if (key) options[key] = equals < 0 ? '' : pair.slice(equals + 1)
  }
  return { route, options }
}

const ENDS_VALUE = /[%&#\r\n]/g

/** A free text as a value in a route: what would end or change it is escaped; the page reads it with `safeDecode`. */
export const textInRoute = (text: string) => text.replace(ENDS_VALUE, encodeURIComponent)

/** An address with these values, in place of those that it has under the same names. */
export const withQuery = (url: string, query: Query = {}) => {
  const told = Object.entries(query).filter(([, value]) => (value ?? '') !== '')
  if (!told.length) return url
  const { route, options } = parseRoute(url)
  for (const [key, value] of told) options[key] = textInRoute(String(value))
  return writeRoute(route, options)
}

/** For whom an address is handed to: what opens pages takes route and values side by side. */
export const pageLink = (route: PageRoute, query: Query) => withQuery(route, query) as PageLink

/** What `parseRoute` has read. */
export const writeRoute = (route: string, options: LoadOptions) => {
  const pairs = Object.entries(options).map((pair) => pair.join('='))
  return [route, pairs.join('&')].filter(Boolean).join('?')
}

/**
 * The browser writes blanks, quotes, angle brackets and everything beyond ASCII behind "#" as %XX. Only these
 * escapes are undone; what the sender escaped himself stays for the page that reads it. A route has no slash at its head.
 */
export const readAddress = (hash: string) =>
  hash.replace(/^#\/*/, '').replace(/%(?:20|22|3C|3E|60)|(?:%[89A-F][0-9A-F])+/gi, (escaped) => {
    try {
      return decodeURIComponent(escaped)
    } catch {
      return escaped
    }
  })
