import { safeDecode } from '@/common/util'
import { isWebAddress } from '@/platform/browser'

/** The address in a route's `link`: as it stands, or escaped once or twice. What is escaped inside it stays so. */
export const addressOf = (link = '') => {
  let address = link.trim()
  for (let depth = 0; depth < 2 && !isWebAddress(address); depth++) address = safeDecode(address).trim()
  return address
}

/**
 * Most codes hold web links, which reach the operator's page as they are. Only what would end the parameter early
 * is escaped.
 */
export const withScannedText = (address: string, text: string) =>
  `${address}${address.includes('?') ? '&' : '?'}result=${text.replace(/[%&#+\s]/g, encodeURIComponent)}`
