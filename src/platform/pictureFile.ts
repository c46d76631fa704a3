import { isPhone } from './system'

const PATIENCE = 20000

const fetchInTime = async (address: string, options?: RequestInit) => {
  const abort = new AbortController()
  const timer = setTimeout(() => abort.abort(), PATIENCE)
  try {
    const response = await fetch(address, { ...options, signal: abort.signal })
    if (!response.ok) throw new Error(`picture:fail ${response.status}`)
    return await response.blob()
  } finally {
    clearTimeout(timer)
  }
}

/** The phone itself may read pictures whose site gives none to other pages. */
const fetchByPhone = async (url: string) => {
  const { CapacitorHttp } = await import('@capacitor/core')
  const times = { connectTimeout: PATIENCE, readTimeout: PATIENCE }
  const { status, headers, data } = await CapacitorHttp.get({ url, responseType: 'blob', ...times })
  if (status !== 200) throw new Error(`picture:fail ${status}`)
  const [, type = 'image/png'] = Object.entries(headers).find(([name]) => /^content-type$/i.test(name)) ?? []
  return fetchInTime(`data:${type};base64,${data}`)
}

/** The picture of an address, wherever it lies. */
export const fetchPicture = async (address: string) => {
  const { protocol, origin, href } = new URL(address, location.href)
  const isForeign = protocol.startsWith('http') && origin !== location.origin
  if (isForeign && isPhone()) return fetchByPhone(href)
  // A copy that the browser kept from showing the picture lacks its site's leave to read it.
  return fetchInTime(address).catch((error) => {
    if (!isForeign) throw error
    return fetchInTime(address, { cache: 'reload' }).catch((refusal) => {
      if (refusal instanceof TypeError)
        console.warn(`${href} can't be read: its host must send the header Access-Control-Allow-Origin.`)
      throw refusal
    })
  })
}
