/**
 * An amount while it is typed: digits and at most two decimals, whichever point the keyboard has. The commas that
 * group a pasted "1,000" go.
 */
export const typedAmount = (text: string) => {
  const plain = text
    .replace(/,(?=\d{3}(?!\d))/g, '')
    .replace(/[,，。]/g, '.')
    .replace(/[^\d.]/g, '')
  return /^\d*(?:\.\d{0,2})?/.exec(plain)?.[0] ?? ''
}
