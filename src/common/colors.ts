/** Red, green and blue of a colour such as "#F60", "#ff6600" or "rgb(255, 102, 0)". */
const partsOf = (color: string) => {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(color.trim())?.[1]
  if (!digits) return /^rgba?\(([\d.]+)[,\s]+([\d.]+)[,\s]+([\d.]+)/i.exec(color.trim())?.slice(1).map(Number)
  const parts = digits.length === 3 ? [...digits].map((digit) => digit + digit) : digits.match(/../g)!
  return parts.map((part) => parseInt(part, 16))
}

const brightness = ([red, green, blue]: number[]) => red * 0.299 + green * 0.587 + blue * 0.114

/** Dark or white text, whichever reads better on a colour. */
export const textOn = (color: string) => {
  const parts = partsOf(color)
  return !parts || brightness(parts) > 165 ? '#333' : '#fff'
}

/** Brightness as the web's accessibility rules (WCAG) define it. */
const luminance = (parts: number[]) => {
  const [red, green, blue] = parts.map((part) => {
    const share = part / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return red * 0.2126 + green * 0.7152 + blue * 0.0722
}

/** The darkest background of coloured texts: a tint of the same colour over the pages' grey. */
const tintOf = (parts: number[]) =>
  [244, 245, 247].map((grey, i) => Math.min(parts[i], grey) * 0.16 + grey * 0.84)

/** The colour for texts: a darker one if it could not be read on white or on its own tint. */
export const inkOf = (color: string) => {
  const parts = partsOf(color)
  if (!parts) return color
  const brightest = (luminance(tintOf(parts)) + 0.05) / 4.5 - 0.05
  if (luminance(parts) <= brightest) return color
  let ink = parts
  // The same amount off red, green and blue keeps the hue.
  for (let less = 1; luminance(ink) > brightest; less++) ink = parts.map((part) => Math.max(0, part - less))
  return `rgb(${ink.join(' ')})`
}
