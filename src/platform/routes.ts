import type { PageLink, PageRoute } from '@/config/pageTable'

export type LoadOptions = Record<string, string>

/** Values for a route. Empty ones are left out, but not the number 0. */
export type Query = Record<string, string | number | null | undefined>

/** Decodes nothing: pages do that themselves, as some texts were encoded twice. */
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

/** For free texts in a route's query: escapes what would end them there. The page reads them by `safeDecode`. */
export const textInRoute = (text: string) => text.replace(ENDS_VALUE, encodeURIComponent)

/** Replaces values that `url` has under the same names. */
export const withQuery = (url: string, query: Query = {}) => {
  const told = Object.entries(query).filter(([, value]) => (value ?? '') !== '')
  if (!told.length) return url
  const { options } = parseRoute(url)
  for (const [key, value] of told) options[key] = textInRoute(String(value))
  return writeRoute(url.split('?')[0], options)
}

/** For where a whole address is needed. What opens pages takes the route and its `query` side by side. */
export const pageLink = (route: PageRoute, query: Query) => withQuery(route, query) as PageLink

/** The opposite of `parseRoute`. */
export const writeRoute = (route: string, options: LoadOptions) => {
  const pairs = Object.entries(options).map((pair) => pair.join('='))
  return [route, pairs.join('&')].filter(Boolean).join('?')
}

/**
 * The route in an address. Behind "#" the browser itself escapes blanks, quotes, angle brackets and everything beyond
 * ASCII: only that is undone. What was escaped before stays, for the page that reads it.
 */
export const readAddress = (hash: string) =>
  hash.replace(/^#\/*/, '').replace(/%(?:20|22|3C|3E|60)|(?:%[89A-F][0-9A-F])+/gi, (escaped) => {
    try {
      return decodeURIComponent(escaped)
    } catch {
      return escaped
    }
  })
