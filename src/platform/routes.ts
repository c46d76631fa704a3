export type LoadOptions = Record<string, string>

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
