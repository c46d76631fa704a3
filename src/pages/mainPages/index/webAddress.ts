import { app } from '@/common/app'
import { safeDecode } from '@/common/util'
import { isWebAddress } from '@/platform/browser'

/**
 * The web address in a route's `link`: as it stands, or escaped once or twice. What is escaped inside it stays so. Nothing
 * else is handed on: another page would undo further escapes, and find an address that nobody has looked at.
 */
export const addressOf = (link = '') => {
  let address = link.trim()
  for (let depth = 0; depth < 2 && !isWebAddress(address); depth++) address = safeDecode(address).trim()
  return isWebAddress(address) ? address : ''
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

/** Whose a host is stands at its end. */
export const hostTitle = (host: string) => (host.length > TITLE_ROOM ? `…${host.slice(-TITLE_ROOM)}` : host)

/**
 * Most codes hold web links, which reach the operator's page as they are. Only what would end the parameter early
 * is escaped.
 */
export const withScannedText = (address: string, text: string) =>
  `${address}${address.includes('?') ? '&' : '?'}result=${text.replace(/[%&#+\s]/g, encodeURIComponent)}`
