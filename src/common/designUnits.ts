/**
 * 1 rpx is 1/750 of the app's width, and 1 rem is 100 rpx. The build converts our styles; the operator's texts, which
 * may hold such lengths too, are converted when they are shown.
 */
export const toRem = (css: string) =>
  css.replace(/(-?\d*\.?\d+)rpx\b/g, (_, units: string) => `${Number((Number(units) / 100).toFixed(4))}rem`)
