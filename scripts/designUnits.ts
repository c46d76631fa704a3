/*
 * Converts `rpx` lengths in styles through `toRem`; declarations without them stay untouched.
 */
import type { Plugin } from 'postcss'
import { toRem } from '../src/common/designUnits.ts'

export const designUnits = (): Plugin => ({
  postcssPlugin: 'design-units',
  Declaration(declaration) {
    if (declaration.value.includes('rpx')) declaration.value = toRem(declaration.value)
  },
})
