/** Dark or white text, whichever reads better on a colour such as "#F60" or "#ff6600". */
export const textOn = (color: string) => {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(color.trim())?.[1]
  if (!digits) return '#333'
  const parts = digits.length === 3 ? [...digits].map((digit) => digit + digit) : digits.match(/../g)!
  const [red, green, blue] = parts.map((part) => parseInt(part, 16))
  return red * 0.299 + green * 0.587 + blue * 0.114 > 165 ? '#333' : '#fff'
}
