import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'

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
  name: string | { startname: string; endname: string }
  tips?: string | { starttips?: string; endtips?: string }
  required?: Numeric
  default?: string | string[] | Span | Numeric | null
  meal?: FormOption[]
  /** "1": province and city only. */
  citytype?: Numeric
  number?: Numeric
  [member: string]: unknown
}

const isSpan = (value: FormField['default']): value is Span =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const spanOf = (field: FormField): Span => (isSpan(field.default) ? field.default : {})

export const labelOf = ({ name }: FormField) => (typeof name === 'string' ? name : name.startname)

/** Why a required field can't stay as it is; nothing when it can. */
export const findMissing = (fields: FormField[]) => {
  for (const field of fields) {
    if (!isSame(field.required, 1)) continue
    const { default: value, name } = field
    if (isSpan(value) && typeof name === 'object') {
      if (!value.startappointdata) return `${name.startname}不能为空`
      if (!value.endappointdata) return `${name.endname}不能为空`
    } else if (
      value === undefined ||
      value === null ||
      value === '' ||
      (Array.isArray(value) && !value.length)
    ) {
      return `${labelOf(field)}不能为空`
    }
  }
  return ''
}

export const picturesOf = ({ default: value }: FormField) => (Array.isArray(value) ? value : [])

export const checkedIds = ({ default: value }: FormField) =>
  String(value ?? '')
    .split(',')
    .filter(Boolean)
