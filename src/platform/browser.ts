import { isPhone } from './system'

export const isWebAddress = (address: string) => /^https?:\/\//i.test(address.trim())

const RUNS_HERE = ['javascript:', 'data:', 'vbscript:', 'blob:', 'file:', 'filesystem:', 'about:']

const protocolOf = (address: string) => {
  try {
    return new URL(address).protocol
  } catch {
    return ''
  }
}

/** For downloads and app stores, whose addresses may begin with other words than "https". */
export const openAppStore = (address: string) => {
  const protocol = protocolOf(address)
  if (!protocol || RUNS_HERE.includes(protocol)) return false
  window.open(address, isPhone() ? '_system' : '_blank', 'noopener')
  return true
}

/** Opens a web page outside the app; false for any other address. */
export const openAddress = async (address: string) => {
  if (!isWebAddress(address)) return false
  if (isPhone()) {
    const { Browser } = await import('@capacitor/browser')
    await Browser.open({ url: address })
  } else window.open(address, '_blank', 'noopener')
  return true
}
