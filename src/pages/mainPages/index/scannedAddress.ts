/**
 * Most codes hold web links, which reach the operator's page as they are. Only what would end the parameter early
 * is escaped, twice, since the web view decodes twice.
 */
const escapeTwice = (text: string) =>
  text.replace(/[%&#+\s]/g, (sign) => encodeURIComponent(encodeURIComponent(sign)))

export const withScannedText = (address: string, text: string) =>
  `${address}${address.includes('?') ? '&' : '?'}result=${escapeTwice(text)}`
