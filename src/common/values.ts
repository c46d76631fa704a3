/**
 * Reading what the back end sends: numbers and switches arrive as number or as text.
 */

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** An answer that lacks the record it was asked for counts as none: pages then offer to ask again. */
export const expectRecord = <Value>(value: Value) => {
  if (!isRecord(value)) throw new Error('The answer holds no record')
  return value as NonNullable<Value>
}

/** The number that a value spells, 0 when it spells none. */
export const toNumber = (value: unknown) => {
  const number = typeof value === 'string' ? parseFloat(value) : Number(value ?? 0)
  return Number.isFinite(number) ? number : 0
}

/** Ids and switches, compared by value: 1 and "1" are the same, a missing one equals nothing. */
export const isSame = (one: unknown, other: unknown) =>
  one !== undefined && one !== null && other !== undefined && other !== null && String(one) === String(other)

export const isMissing = (value: unknown): value is undefined | null | '' =>
  value === undefined || value === null || value === ''

/** A switch that is on; the back end writes off as 0, "0" or nothing. */
export const isOn = (value: unknown) => Boolean(value) && value !== '0'

/** The id of an activity; the back end writes none as "", 0 or -1. */
export const activityId = (id: unknown) =>
  id === undefined || id === null || ['', '0', '-1'].includes(String(id)) ? '' : String(id)

export const firstImage = (images: unknown) => {
  const first: unknown = Array.isArray(images) ? images[0] : images
  const path = (first as { file_path?: unknown } | null | undefined)?.file_path
  return typeof path === 'string' ? path : ''
}
