import { app } from '@/common/app'
import { safeDecode } from '@/common/util'
import { isWebAddress } from '@/platform/browser'

/**
 * The web address in a route's `link`, which may be escaped once or twice. One that is escaped more often is refused:
 * the next page would unescape it further, and open an address that nobody has checked.
 */
export const addressOf = (link = '') => {
  let address = link.trim()
  for (let depth = 0; depth < 2 && !isWebAddress(address); depth++) address = safeDecode(address).trim()
  return isWebAddress(address) && read(address) ? address : ''
}

const read = (address: string) => {
  try {
    return new URL(address)
  } catch {
    return undefined
  }
}

export const isOwn = (address: string) => read(address)?.origin === new URL(app.siteInfo.siteroot).origin

/** The host of a web page that isn't the operator's. */
export const foreignHost = (address: string) => (isOwn(address) ? '' : (read(address)?.host ?? ''))

const TITLE_ROOM = 28

/** A long host loses its beginning: its end tells whose it is. */
export const hostTitle = (host: string) => (host.length > TITLE_ROOM ? `…${host.slice(-TITLE_ROOM)}` : host)

/**
 * Most codes hold web links, which reach the operator's page as they are. Only what would end the parameter early
 * is escaped.
 */
export const withScannedText = (address: string, text: string) =>
  `${address}${address.includes('?') ? '&' : '?'}result=${text.replace(/[%&#+\s]/g, encodeURIComponent)}`
