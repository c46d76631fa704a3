/**
 * Lengths in `rpx`, each 1/750 of the app's width, become `rem`: the root's font size is 100 of them. Styles are
 * converted when the app is built, texts that carry such lengths when they are shown.
 */
export const toRem = (css: string) =>
  css.replace(/(-?\d*\.?\d+)rpx\b/g, (_, units: string) => `${Number((Number(units) / 100).toFixed(4))}rem`)
