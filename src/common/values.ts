/**
 * Reading what the back end sends: numbers and switches arrive as number or as text.
 */
import type { Numeric } from './records'

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Makes an answer ready to be read: a member that came as `null` becomes `undefined`, so that default values apply
 * to it, and keeps its name (`cameAsNull`); a list of records loses its empty rows.
 */
export const settleNulls = (data: unknown): unknown => {
  if (typeof data !== 'object' || data === null) return data
  if (!Array.isArray(data)) {
    const record = data as Record<string, unknown>
    for (const name of Object.keys(record)) record[name] = settleNulls(record[name]) ?? undefined
    return record
  }
  const holdsRecords = data.every((row) => typeof row === 'object')
  return (holdsRecords ? data.filter((row) => row !== null) : data).map(settleNulls)
}

/** Tells a member that the back end sent as `null` from one that it did not send. */
export const cameAsNull = (record: object, name: string) =>
  name in record && ((record as Record<string, unknown>)[name] ?? null) === null

/** An answer that lacks the record it was asked for counts as none: pages then offer to ask again. */
export const expectRecord = <Value>(value: Value) => {
  if (!isRecord(value)) throw new Error('The answer holds no record')
  return value as NonNullable<Value>
}

/** What a text says as JSON, or `otherwise` for any other text. */
export const readJson = (text: string, otherwise?: unknown): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    return otherwise
  }
}

/** The number that a value spells, 0 when it spells none. */
export const toNumber = (value: unknown) => {
  const number = typeof value === 'string' ? parseFloat(value) : Number(value ?? 0)
  return Number.isFinite(number) ? number : 0
}

const spelt = (value: unknown) => String(typeof value === 'boolean' ? Number(value) : value)

/** With what a value may be compared: a `State` with its own numbers alone, anything else with whatever there is. */
type Comparable<One> =
  NonNullable<One> extends { readonly known?: infer Numbers extends number }
    ? number extends Numbers
      ? unknown
      : Numbers | `${Numbers}` | { readonly known?: Numbers } | null | undefined
    : unknown

/** Ids, states and switches, compared by value: 1, "1" and true are the same, a missing one equals nothing. */
export const isSame = <One>(one: One, other: Comparable<One>) =>
  one !== undefined && one !== null && other !== undefined && other !== null && spelt(one) === spelt(other)

/** The back end writes 18 as "18.00", too, and nothing as "". */
export const plainText = (value: unknown) =>
  String(value ?? '').replace(
    /^(-?\d+)(?:\.0*|(\.\d*[1-9])0*)$/,
    (_, whole: string, rest = '') => whole + rest,
  )

/** What people read in an HTML text; the addresses of its pictures may be signed anew each time. */
export const wordsOf = (html: unknown) => String(html ?? '').replace(/<[^>]*>/g, '')

export const isMissing = (value: unknown): value is undefined | null | '' =>
  value === undefined || value === null || value === ''

/** A text made of several members, empty when one of them isn't there: wholeText`${views}人观看`. */
export const wholeText = (parts: TemplateStringsArray, ...members: unknown[]) =>
  members.some(isMissing) ? '' : String.raw({ raw: parts }, ...members)

type Holder<Name extends string> = { [Member in Name]?: unknown } | null | undefined

/** A switch that is on; the back end writes off as 0, "0", false or nothing. */
export const isOn = (value: unknown) => Boolean(value) && value !== '0'

/** A switch that the back end has sent, and that is off: `isOff(coupon, 'is_receive')`. One that it has left out is neither. */
export const isOff = <Name extends string>(record: Holder<Name>, name: Name) =>
  Boolean(record && name in record) && !isOn(record?.[name])

/** The same for a state whose number is 0, which may come as "" or `null`: `isZero(refund, 'is_agree')`. */
export const isZero = <Name extends string>(record: Holder<Name>, name: Name) =>
  Boolean(record && name in record) && (isMissing(record?.[name]) || isSame(record?.[name] as unknown, 0))

/** The id of an activity; the back end writes none as "", 0 or -1. */
export const activityId = (id: unknown) =>
  id === undefined || id === null || ['', '0', '-1'].includes(String(id)) ? '' : String(id)

/** A list that has lost rows before it was sent comes as a record with their places: {"1": …, "3": …}. */
export const withoutPlaces = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(withoutPlaces)
  const names = isRecord(value) ? Object.keys(value) : []
  if (!names.length || names.some((name) => !/^\d+$/.test(name))) return value
  return withoutPlaces(Object.values(value as object).filter((row) => row !== undefined))
}

/** The back end writes "" or a record where it has no list. */
export const listOf = <Row>(data: Row[] | null | undefined): Row[] => {
  const rows = withoutPlaces(data)
  return Array.isArray(rows) ? rows : []
}

/**
 * What an operator has ticked: a list, a text "a, b" or either of them as JSON. Nothing where it can't be read, which
 * doesn't mean that nothing is ticked.
 */
export const choicesOf = (value: unknown): Numeric[] | undefined => {
  if (typeof value === 'number') return [value]
  if (typeof value === 'string') {
    const read = readJson(value)
    if (read === null) return []
    if (typeof read === 'object' || typeof read === 'string') return choicesOf(read)
    if (/^\s*[[{"]/.test(value)) return undefined
    return value.split(',').flatMap((one) => one.trim() || [])
  }
  const rows = isEmptyList(value) ? [] : withoutPlaces(value)
  if (!Array.isArray(rows) || rows.some((one) => typeof one === 'object' && one)) return undefined
  return rows.filter((one) => !isMissing(one)) as Numeric[]
}

/** The same for codes that are plain words: a text may part them by anything ("wechat|alipay"). */
export const codesOf = (value: unknown) =>
  choicesOf(value)?.flatMap((code) => String(code).split(/\W+/).filter(Boolean))

export const isChosen = (choices: unknown, one: Numeric) =>
  Boolean(choicesOf(choices)?.some((choice) => isSame(choice, one)))

type RowOf<Value> = Value extends readonly (infer Row)[] ? RowOf<Row> : Value

/** The members that hold lists, by the way to them: "goods", "goods.image". */
type ListPath<Value, Depth extends unknown[] = []> = Depth['length'] extends 4
  ? never
  : Value extends object
    ? {
        [Name in keyof Value as string extends Name ? never : Name]-?: Name extends string
          ? PathFrom<Name, NonNullable<Value[Name]>, Depth>
          : never
      } extends infer Paths
      ? Paths[keyof Paths]
      : never
    : never

type PathFrom<Name extends string, Member, Depth extends unknown[]> = Member extends readonly unknown[]
  ? Name | `${Name}.${ListPath<NonNullable<RowOf<Member>>, [...Depth, 1]>}`
  : Member extends object
    ? `${Name}.${ListPath<Member, [...Depth, 1]>}`
    : never

const isEmptyList = (value: unknown) => value === '' || (isRecord(value) && !Object.keys(value).length)

const settleList = (value: unknown, [name, ...rest]: string[]): void => {
  if (Array.isArray(value)) return value.forEach((row) => settleList(row, [name, ...rest]))
  if (!isRecord(value) || !(name in value)) return
  value[name] = withoutPlaces(value[name])
  if (rest.length) settleList(value[name], rest)
  else if (isEmptyList(value[name])) value[name] = []
}

/**
 * For `api.ts`: an answer whose lists are lists. The back end writes an empty one as "" or {}, and one with gaps as a record of
 * their places; what it did not send stays missing, and any other text or record stays as it is.
 *
 *     const { data } = await app._getP<Order>('user.order/detail', { order_id })
 *     return withLists(data, 'goods', 'goods.image')
 */
export const withLists = <Value>(answer: Value, ...paths: ListPath<NonNullable<RowOf<Value>>>[]): Value => {
  const settled = withoutPlaces(answer)
  for (const path of paths) settleList(settled, String(path).split('.'))
  return settled as Value
}

/** The same for one page of a long list; the paths begin at its rows. */
export const pageWithLists = <Sheet>(
  sheet: Sheet,
  ...paths: ListPath<RowOf<NonNullable<Sheet> extends { data: infer Rows } ? Rows : never>>[]
): Sheet => {
  if (isRecord(sheet))
    Object.assign(sheet, { data: listOf(withLists(sheet.data as [], ...(paths as never[]))) })
  return sheet
}

/** The paths of a record that others hold too: `within('coupon', COUPON_LISTS)`. */
export const within = <Name extends string, const Paths extends readonly string[]>(
  name: Name,
  paths: Paths,
) => paths.map((path) => `${name}.${path}`) as { [At in keyof Paths]: `${Name}.${Paths[At]}` }

export const firstImage = (images: unknown) => {
  const rows = withoutPlaces(images)
  const first: unknown = Array.isArray(rows) ? rows[0] : rows
  const path = (first as { file_path?: unknown } | null | undefined)?.file_path
  return typeof path === 'string' ? path : ''
}

/** The same where the address may come by itself, as a text. */
export const pictureOf = (picture: unknown) => (typeof picture === 'string' ? picture : firstImage(picture))
