import type { Plugin } from 'postcss'

/** Lengths in `rpx`, each 1/750 of the app's width, become `rem`: the root's font size is 100 of them. */
export const toRem = (css: string) =>
  css.replace(/(-?\d*\.?\d+)rpx\b/g, (_, units: string) => `${Number((Number(units) / 100).toFixed(4))}rem`)

export const designUnits = (): Plugin => ({
  postcssPlugin: 'design-units',
  Declaration(declaration) {
    if (declaration.value.includes('rpx')) declaration.value = toRem(declaration.value)
  },
})
