import { isPhone } from './system'

export const isWebAddress = (address: string) => /^https?:\/\//i.test(address.trim())

/** Shows a web address outside the app; any other kind of address opens nothing. */
export const openAddress = async (address: string) => {
  if (!isWebAddress(address)) return false
  if (isPhone()) {
    const { Browser } = await import('@capacitor/browser')
    await Browser.open({ url: address })
  } else window.open(address, '_blank', 'noopener')
  return true
}
