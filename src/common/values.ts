/** The back end writes one value in several ways: 1, "1" or true, and an empty list as "". Here all are read. */
import type { Numeric } from './records'

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Turns `null` into `undefined` throughout an answer, as default values apply only to that, and takes empty rows out
 * of lists of records. The member itself stays: `cameAsNull` finds it.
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

/** True if the back end sent `null`, false if it left the member out. */
export const cameAsNull = (record: object, name: string) =>
  name in record && ((record as Record<string, unknown>)[name] ?? null) === null

/** Throws for an answer without a record: pages then offer to ask again, as if none had come. */
export const expectRecord = <Value>(value: Value) => {
  if (!isRecord(value)) throw new Error('The answer holds no record')
  return value as NonNullable<Value>
}

/** `otherwise` if the text is no JSON. */
export const readJson = (text: string, otherwise?: unknown): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    return otherwise
  }
}

/** 12.5 for "12.50元", and 0 for what is no number. */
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

/** For ids, states and switches: 1, "1" and true are the same. A missing value is the same as no other. */
export const isSame = <One>(one: One, other: Comparable<One>) =>
  one !== undefined && one !== null && other !== undefined && other !== null && spelt(one) === spelt(other)

/** "18" for 18 and "18.00", "" for nothing: to compare what was written in different ways. */
export const plainText = (value: unknown) =>
  String(value ?? '').replace(
    /^(-?\d+)(?:\.0*|(\.\d*[1-9])0*)$/,
    (_, whole: string, rest = '') => whole + rest,
  )

/** To compare HTML texts: the addresses of the same pictures may be others each time. */
export const wordsOf = (html: unknown) => String(html ?? '').replace(/<[^>]*>/g, '')

export const isMissing = (value: unknown): value is undefined | null | '' =>
  value === undefined || value === null || value === ''

/** Empty if one of the values is missing: wholeText`${views}人观看`. */
export const wholeText = (parts: TemplateStringsArray, ...members: unknown[]) =>
  members.some(isMissing) ? '' : String.raw({ raw: parts }, ...members)

type Holder<Name extends string> = { [Member in Name]?: unknown } | null | undefined

/** Off may be 0, "0", false or nothing. */
export const isOn = (value: unknown) => Boolean(value) && value !== '0'

/** `isOff(coupon, 'is_receive')`: false as well if the back end has left the switch out. */
export const isOff = <Name extends string>(record: Holder<Name>, name: Name) =>
  Boolean(record && name in record) && !isOn(record?.[name])

/** `isZero(refund, 'is_agree')`: the back end may write 0 as "" or `null`, but has to send it. */
export const isZero = <Name extends string>(record: Holder<Name>, name: Name) =>
  Boolean(record && name in record) && (isMissing(record?.[name]) || isSame(record?.[name] as unknown, 0))

/** Empty for "", 0 and -1, which all mean that there is no activity. */
export const activityId = (id: unknown) =>
  id === undefined || id === null || ['', '0', '-1'].includes(String(id)) ? '' : String(id)

/** If rows were taken out of a list before it was sent, it comes as a record: {"1": …, "3": …}. */
export const withoutPlaces = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(withoutPlaces)
  const names = isRecord(value) ? Object.keys(value) : []
  if (!names.length || names.some((name) => !/^\d+$/.test(name))) return value
  return withoutPlaces(Object.values(value as object).filter((row) => row !== undefined))
}

/** Always a list, whatever the back end has sent for an empty one. */
export const listOf = <Row>(data: Row[] | null | undefined): Row[] => {
  const rows = withoutPlaces(data)
  return Array.isArray(rows) ? rows : []
}

/** What an operator has ticked: a list, "a, b" or JSON. Undefined if it can't be read, as something may be ticked. */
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

/** The same for codes without other signs, which may be separated by anything: "wechat|alipay". */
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
 * For `api.ts`: makes the named members lists, also those of all rows of a list. (The back end writes an empty list
 * as "" or {}, and one with gaps as a record.) What it has left out stays missing.
 *
 *     const { data } = await app._getP<Order>('user.order/detail', { order_id })
 *     return withLists(data, 'goods', 'goods.image')
 */
export const withLists = <Value>(answer: Value, ...paths: ListPath<NonNullable<RowOf<Value>>>[]): Value => {
  const settled = withoutPlaces(answer)
  for (const path of paths) settleList(settled, String(path).split('.'))
  return settled as Value
}

/** The same for a page of a list. The paths begin at its rows. */
export const pageWithLists = <Sheet>(
  sheet: Sheet,
  ...paths: ListPath<RowOf<NonNullable<Sheet> extends { data: infer Rows } ? Rows : never>>[]
): Sheet => {
  if (isRecord(sheet))
    Object.assign(sheet, { data: listOf(withLists(sheet.data as [], ...(paths as never[]))) })
  return sheet
}

/** For records that stand in several others: `within('coupon', COUPON_LISTS)` gives the paths from outside. */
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

/** The address itself may come in place of the picture. */
export const pictureOf = (picture: unknown) => (typeof picture === 'string' ? picture : firstImage(picture))
