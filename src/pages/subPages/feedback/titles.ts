const ESCAPED = /[%&#\r\n]/g

/** A title as part of a route: what would end or change it is escaped; the page that reads it decodes it. */
export const titleInRoute = (title: string) => title.replace(ESCAPED, encodeURIComponent)
