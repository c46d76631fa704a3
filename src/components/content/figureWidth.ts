/**
 * How many digits wide a figure is. The class `fitted` writes long ones smaller: cut, they would read as other amounts.
 */
export const widthOf = (figure: unknown) => {
  const widths = [...String(figure ?? '')].map((sign) =>
    /[.,:]/.test(sign) ? 0.5 : sign > '\u2e80' ? 1.8 : 1,
  )
  return widths.reduce((sum, width) => sum + width, 0) || 1
}
