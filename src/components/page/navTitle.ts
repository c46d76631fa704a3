import type { ServerLink } from '@/common/records'
import { isSame } from '@/common/values'

type Link = ServerLink | string | undefined

const withTitle = (route: string, title: string) =>
  !route || route.includes('title') ? route : `${route}${route.includes('?') ? '&' : '?'}title=${title}`

/** The page that a button opens may show the button's title as its own; phone numbers and empty links stay. */
export const titledLink = (link: Link, title = ''): Link => {
  if (!link || !title) return link
  if (typeof link === 'string') return withTitle(link, title)
  if (isSame(link.type, 14) || !link.path) return link
  return { ...link, path: withTitle(link.path, title) }
}
