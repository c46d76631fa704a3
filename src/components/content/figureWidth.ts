/**
 * How many digits wide a figure is. The class `fitted` writes long ones smaller: cut, they would read as other amounts.
 */
export const widthOf = (figure: unknown) => {
  const widths = [...String(figure ?? '')].map((sign) => {
    if (/[.,:]/.test(sign)) return 0.5
    return sign > '\u2e80' ? 1.8 : /[%w]/.test(sign) ? 1.5 : 1
  })
  return widths.reduce((sum, width) => sum + width, 0) || 1
}
