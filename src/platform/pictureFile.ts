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

/** The phone may read pictures that a web page may not: those of sites that don't allow it. */
const fetchByPhone = async (url: string) => {
  const { CapacitorHttp } = await import('@capacitor/core')
  const times = { connectTimeout: PATIENCE, readTimeout: PATIENCE }
  const { status, headers, data } = await CapacitorHttp.get({ url, responseType: 'blob', ...times })
  if (status !== 200) throw new Error(`picture:fail ${status}`)
  const [, type = 'image/png'] = Object.entries(headers).find(([name]) => /^content-type$/i.test(name)) ?? []
  return fetchInTime(`data:${type};base64,${data}`)
}

export const fetchPicture = async (address: string) => {
  const { protocol, origin, href } = new URL(address, location.href)
  const isForeign = protocol.startsWith('http') && origin !== location.origin
  if (isForeign && isPhone()) return fetchByPhone(href)
  // If the page has shown the picture before, the browser's copy lacks the header that allows reading it: `reload`
  // fetches a new one.
  return fetchInTime(address).catch((error) => {
    if (!isForeign) throw error
    return fetchInTime(address, { cache: 'reload' }).catch((refusal) => {
      if (refusal instanceof TypeError)
        console.warn(`${href} can't be read: its host must send the header Access-Control-Allow-Origin.`)
      throw refusal
    })
  })
}
