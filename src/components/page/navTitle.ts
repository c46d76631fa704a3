import type { ServerLink } from '@/common/records'
import { parseRoute, withQuery } from '@/platform/routes'

type Link = ServerLink | string | undefined

const withTitle = (link: string, title: string) => {
  const isOurs = /^\/?pages\//.test(link)
  return isOurs && !('title' in parseRoute(link).options) ? withQuery(link, { title }) : link
}

/** A page of ours that a button opens may show the button's title as its own; every other link stays. */
export const titledLink = (link: Link, title = ''): Link => {
  if (!link || !title) return link
  if (typeof link === 'string') return withTitle(link, title)
  return link.path ? { ...link, path: withTitle(link.path, title) } : link
}
