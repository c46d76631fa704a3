import { dayText, now } from '../clock.ts'
import { themeMemory } from '../theme.ts'

export interface Prize {
  /** What its code says: a lottery's own code, or the ids of the contest, the prize and the winner, joined by "-". */
  id: string
  name: string
  isUsed: boolean
  /** Whose stores hand it out. */
  bus_id: number
  /** Unix seconds; can be fetched at any time without one. */
  end_time?: number
}

/** What customers have won and may fetch once. */
export const prizes = themeMemory((): Prize[] => [
  { id: 'LK8830', name: '手冲体验课一节', isUsed: false, bus_id: 2 },
  { id: '12-0-2001', name: '桂花拿铁一杯', isUsed: false, bus_id: 2 },
  { id: '7-1-2001', name: '杯垫一套', isUsed: false, bus_id: 2 },
])

export const seal = (text: string) => Buffer.from(text).toString('base64url')
export const unseal = (text = '') => Buffer.from(text, 'base64url').toString()

/** What the app hands back for the picture of a code; a clerk's phone reads `keys` from it. */
export const sealedCode = (keys: Record<string, string | number>) => {
  const code = Object.entries(keys).map(([key, value]) => `${key}=${value}`)
  return seal(`https://example.com/prize?param=${encodeURIComponent(code.join('&'))}`)
}

/** As the page of a winner shows it. The keys of its code: a, b, c, p of a lottery; h or l, k, j of the other campaigns. */
export const wonPrize = (
  { name, isUsed, bus_id, end_time }: Prize,
  keys: Record<string, string | number>,
) => ({
  prize_title: name,
  num: 1,
  is_get: isUsed ? 1 : 2,
  is_overdue: end_time && end_time < now() ? 2 : 1,
  end_time: end_time ? dayText(end_time) : -1,
  param_s: String(bus_id),
  param_c: sealedCode(keys),
})
