import { toNumber } from '@/common/values'
import type { Switches } from './layout'

/** Lengths that the operator set are pixels, as number or text. */
export const px = (length: unknown) => `${toNumber(length)}px`

/** The block's spacing, above and below by `margincol`, at the sides by `marginrow`. */
export const spacing = (style: Switches = {}) => `${px(style.margincol)} ${px(style.marginrow)}`

export const color = (value: unknown) => (typeof value === 'string' && value ? value : undefined)
