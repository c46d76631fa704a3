import type { ExtractPropTypes, PropType } from 'vue'
import type { Numeric } from '@/common/records'
import { isMissing, isSame } from '@/common/values'

export interface PickerOption {
  text: string
  value: Numeric
  /** The next wheel's options while this one is chosen. */
  children?: PickerOption[]
}

type Columns = PickerOption[] | PickerOption[][]

/** "2026-05-01", "2026-05", "08:30", "08:30:00" and "2026-05-01 08:30". */
export type PickerKind = 'date' | 'month' | 'time' | 'seconds' | 'moment'

/** What `PickerSheet` lets choose, and `PickerRow` with it. One of the first three says how. */
export const pickerProps = {
  /** A list of which one is chosen. */
  choices: Array as PropType<PickerOption[]>,
  /** Several wheels; chosen is the list of their values. */
  columns: Array as unknown as PropType<Columns>,
  kind: String as PropType<PickerKind>,
  min: { type: Date, default: () => new Date(1900, 0, 1) },
  max: { type: Date, default: () => new Date(new Date().getFullYear() + 20, 11, 31) },
  modelValue: { type: [String, Number, Array] as PropType<Numeric | Numeric[] | null>, default: '' },
}

type Picker = ExtractPropTypes<typeof pickerProps>

const isSideBySide = (columns: Columns): columns is PickerOption[][] => Array.isArray(columns[0])

/** The words of the chosen values, wheel by wheel. */
export const textsOf = (columns: Columns, values: Numeric[]) => {
  let level = isSideBySide(columns) ? columns[0] : columns
  return values.flatMap((value, wheel) => {
    const option = level.find((one) => isSame(one.value, value))
    level = isSideBySide(columns) ? (columns[wheel + 1] ?? []) : (option?.children ?? [])
    return option?.text ?? []
  })
}

export const toValues = (value: Numeric | Numeric[] | null) => (isMissing(value) ? [] : [value].flat())

/** What the row shows; a date and a time as they are. */
export const picked = ({ choices, columns, modelValue }: Partial<Picker>) => {
  const options = choices ?? columns
  const values = toValues(modelValue ?? null)
  return (options ? textsOf(options, values) : values).join(' ')
}
