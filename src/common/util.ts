import { dateParts, shopTime } from './dates'
import { debounce, debounceNew, throttle } from './timing'
import { isMissing, isSame } from './values'

/** Every component has these functions as `$util`. */

const KEYS = /[^.[\]]+|\[([^\]]*)\]/g

/** The value at a path such as "sku[0].goods_price", or `fallback` where there is none. */
export const deepGet = <Value = unknown>(
  record: unknown,
  path: string | number | (string | number)[],
  fallback?: Value,
): Value => {
  const keys = Array.isArray(path)
    ? path
    : [...String(path).matchAll(KEYS)].map(([key, bracketed]) => bracketed ?? key)
  let value = keys.length ? record : undefined
  for (const key of keys) {
    if (value === undefined || value === null) break
    value = (value as Record<string | number, unknown>)[key]
  }
  return (value ?? fallback) as Value
}

export const removeEmpty = <Source extends object>(record?: Source | null): Partial<Source> =>
  Object.fromEntries(Object.entries(record ?? {}).filter(([, value]) => !isMissing(value))) as Partial<Source>

/** A text that can't be decoded stays as it is. */
export const safeDecode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

const encodeBase64 = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''))

const decodeBase64 = (text: string) =>
  new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(atob(text), (char) => char.charCodeAt(0)))

export class Base64 {
  encode(text: string) {
    return encodeBase64(text)
  }
  decode(text: string) {
    return decodeBase64(text)
  }
}

const pairsOf = (query: string) =>
  query
    .split('&')
    .filter((pair) => pair.indexOf('=') > 0)
    .map((pair) => [pair.slice(0, pair.indexOf('=')), pair.slice(pair.indexOf('=') + 1)] as const)

const readJsonScene = (text: string): Record<string, string> | undefined => {
  try {
    const record: unknown = JSON.parse(decodeBase64(text))
    if (typeof record !== 'object' || record === null || Array.isArray(record)) return undefined
    // Empty members stay: some pages read the values by their order.
    const entries = Object.entries(record).map(([key, value]) => [key, value ?? ''] as const)
    const plain = entries.filter(([, value]) => ['string', 'number'].includes(typeof value))
    return Object.fromEntries(plain.map(([key, value]) => [key, String(value)]))
  } catch {
    return undefined
  }
}

/** What a QR code's `scene` says: "a=1&b=2", percent-encoded or not, or a JSON object in Base64. */
export const scene_decode = (scene: unknown): Record<string, string> => {
  if (typeof scene !== 'string' || !scene) return {}
  const text = safeDecode(scene)
  return readJsonScene(text) ?? Object.fromEntries(pairsOf(text))
}

const queryOf = (link: string) => (link.includes('?') ? link.slice(link.indexOf('?') + 1) : link)

export const getParams = (name: string, link?: string | null, decode = false): string | undefined => {
  const [, value] = pairsOf(queryOf(link ?? '')).find(([key]) => key === name) ?? []
  return decode && value !== undefined ? safeDecode(value) : value
}

export const getUrlParams = (link?: string | null): Record<string, string> =>
  link?.includes('?') ? Object.fromEntries(pairsOf(queryOf(link))) : {}

/** Takes an encoded link, or only its query. */
export const qureyDecode = (link?: string | null): Record<string, string> =>
  Object.fromEntries(pairsOf(queryOf(safeDecode(link ?? ''))))

export const changeURLArg = (url: string, key: string, value: unknown) => {
  const cut = url.indexOf('?')
  const pairs =
    cut < 0
      ? []
      : url
          .slice(cut + 1)
          .split('&')
          .filter(Boolean)
  const pair = `${key}=${value}`
  const place = pairs.findIndex((one) => one.split('=')[0] === key)
  if (place < 0) pairs.push(pair)
  else pairs[place] = pair
  return `${cut < 0 ? url : url.slice(0, cut)}?${pairs.join('&')}`
}

export type TimeKind = 'date' | 'info' | 'rule' | 'normal'

const DEFAULT_SEPARATORS: Record<TimeKind, string> = { date: '-', info: '-', rule: '-', normal: '月' }

/** In the phone's own time, but in the shops' for `date`, which shows no time of day. */
export const formatTime = (
  seconds: number | string,
  kind: TimeKind = 'info',
  separator = DEFAULT_SEPARATORS[kind],
) => {
  // For a date 0 means none. Opening hours may well be 0: that is 8 o'clock in the shops.
  if (String(seconds ?? '') === '' || Number.isNaN(Number(seconds))) return ''
  if (kind === 'date' && !Number(seconds)) return ''
  const moment = Math.floor(Number(seconds)) * 1000
  const clock = kind === 'date' ? shopTime(moment) : new Date(moment)
  const { year, month, day, hours, minutes, secs } = dateParts(clock)
  const date = [year, month, day].join(separator)
  if (kind === 'date') return date
  if (kind === 'info') return `${date} ${hours}:${minutes}:${secs}`
  if (kind === 'normal') return `${month}${separator}${day} ${hours}:${minutes}`
  return `${date} ${hours}:${minutes}`
}

/** 10 for "10.00", and 0.3 for 0.1 + 0.2. */
export const removePoint = (amount?: number | string | null): number =>
  Number(Number(String(amount ?? 0).replaceAll(',', '')).toPrecision(12)) || 0

/** The back end also writes "0" where there is none. */
export const isEmptyMobile = (mobile: unknown) => isMissing(mobile) || isSame(mobile, 0)

/** What a form shows at first. */
export const knownMobile = (mobile?: string | null) => (isEmptyMobile(mobile) ? '' : String(mobile))

export const chunk = <Item>(list: Item[] | null | undefined, size: number): Item[][] => {
  const items = list ?? []
  const rows = Math.ceil(items.length / size)
  return Array.from({ length: rows }, (_, row) => items.slice(row * size, (row + 1) * size))
}

export const objectValues = <Value>(record?: Record<string, Value> | null) => Object.values(record ?? {})

/** Changes nothing: the back end takes a month as the picker gives it. */
export const getdate = (month: string) => month

export const util = {
  deepGet,
  formatTime,
  removePoint,
  scene_decode,
  removeEmpty,
  throttle,
  isEmptyMobile,
  knownMobile,
  Base64,
  getParams,
  debounceNew,
  chunk,
  debounce,
  changeURLArg,
  objectValues,
  getUrlParams,
  qureyDecode,
  getdate,
  safeDecode,
}
