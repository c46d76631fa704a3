import type { Numeric } from '@/common/records'
import type { Region } from '@/common/regionData'
import { isMissing, isRecord, isSame, listOf, toNumber } from '@/common/values'

/** Fields of a form that the operator defined. */
export interface FormOption {
  id: Numeric
  balanceone: string
}

export interface Span {
  startappointdata?: string
  endappointdata?: string
}

export interface FormField {
  /** "1" to "12". */
  field_type: string
  name?: string | { startname?: string; endname?: string }
  tips?: string | { starttips?: string; endtips?: string }
  required?: Numeric
  default?: string | string[] | Span | Numeric | null
  meal?: FormOption[]
  /** "1": province and city only. */
  citytype?: Numeric
  number?: Numeric
  [member: string]: unknown
}

export const isKind = ({ field_type: kind }: FormField, ...kinds: number[]) =>
  kinds.some((one) => isSame(one, kind))

export const spanOf = ({ default: value }: FormField): Span => (isRecord(value) ? value : {})

/** What stands before the field; a span of time has two such labels. */
export const labelsOf = ({ name = '' }: FormField) => {
  const { startname = '', endname = '' } =
    typeof name === 'string' ? { startname: name, endname: name } : name
  return [startname, endname]
}

export const optionsOf = ({ meal }: FormField) => listOf(meal)

export const picturesOf = ({ default: value }: FormField) =>
  listOf(value as string[] | undefined).filter((path) => !isMissing(path))

export const checkedIds = ({ default: value }: FormField) =>
  String(value ?? '')
    .split(',')
    .filter(Boolean)

/** The operator may have taken an option away that a field still begins with: nobody sees that answer. */
export const withoutStrangers = (field: FormField): FormField => {
  if (!isKind(field, 4, 5, 6)) return field
  const options = optionsOf(field).map(({ id }) => String(id))
  const ids = checkedIds(field)
  const known = ids.filter((id) => options.includes(id))
  return known.length === ids.length ? field : { ...field, default: known.join(',') }
}

/** What tells one question from another, wherever it stands. */
const questionOf = ({ field_type, name, tips, citytype }: FormField) =>
  JSON.stringify([String(field_type), name, tips, citytype])

const textOf = ({ default: value }: FormField) => JSON.stringify(value ?? '')

/** A choice stays with its words: the operator may have given its id to others. */
const answerTo = (field: FormField, answered: FormField) => {
  if (isKind(field, 12)) return picturesOf(answered).slice(0, toNumber(field.number) || 1)
  if (!isKind(field, 4, 5, 6)) return answered.default
  const wordsIn = (one: FormField, id: string) =>
    optionsOf(one).find((option) => isSame(option.id, id))?.balanceone
  return checkedIds(answered)
    .filter((id) => wordsIn(field, id) === wordsIn(answered, id))
    .join(',')
}

/**
 * A form that has changed since somebody began to fill it in: his answers stay with their questions. `answered` are the
 * fields as he has left them, `before` as they came.
 */
export const withAnswers = (fields: FormField[], before: FormField[], answered: FormField[]): FormField[] => {
  const left = answered.map((own, place) => ({ own, isOpen: textOf(own) === textOf(before[place]) }))
  return fields.map((field) => {
    const found = left.find(({ own }) => questionOf(own) === questionOf(field))
    if (found) left.splice(left.indexOf(found), 1)
    return !found || found.isOpen ? field : { ...field, default: answerTo(field, found.own) }
  })
}

/** What the chosen codes are called; nothing when one of them isn't there. "0" stands for a district not asked for. */
export const regionNames = (codes: string, regions: Region[]) => {
  const names = codes
    .split(',')
    .map((code) => (Number(code) ? regions.find(({ value }) => value === code)?.label : ''))
  return names.includes(undefined) ? '' : names.join('')
}

/** Whether people have to fill it in: nobody has to set a time where no clock opens. */
export const isRequired = (field: FormField, hasClock: boolean) =>
  isSame(field.required, 1) && (hasClock || !isKind(field, 9, 10))

/** Why a required field can't stay as it is; nothing when it can. */
export const findMissing = (fields: FormField[], hasClock = true) => {
  for (const field of fields) {
    if (!isRequired(field, hasClock)) continue
    const [label, endLabel] = labelsOf(field)
    const { default: value } = field
    const isSpan = isKind(field, 8, 10)
    const { startappointdata: start, endappointdata: end } = spanOf(field)
    if (isMissing(isSpan ? start : Array.isArray(value) ? value[0] : value)) return `${label}不能为空`
    if (isSpan && !end) return `${endLabel}不能为空`
  }
  return ''
}
