/** Red, green and blue of a colour such as "#F60" or "#ff6600". */
const partsOf = (color: string) => {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(color.trim())?.[1]
  if (!digits) return undefined
  const parts = digits.length === 3 ? [...digits].map((digit) => digit + digit) : digits.match(/../g)!
  return parts.map((part) => parseInt(part, 16))
}

const brightness = ([red, green, blue]: number[]) => red * 0.299 + green * 0.587 + blue * 0.114

/** Dark or white text, whichever reads better on a colour. */
export const textOn = (color: string) => {
  const parts = partsOf(color)
  return !parts || brightness(parts) > 165 ? '#333' : '#fff'
}

/** The colour itself for texts on white, or a darker one where it is too pale to be read. */
export const inkOf = (color: string) => {
  const parts = partsOf(color)
  if (!parts || brightness(parts) <= 140) return color
  return `rgb(${parts.map((part) => Math.round((part * 140) / brightness(parts))).join(' ')})`
}
