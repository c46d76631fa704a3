/**
 * What people type or paste where a number is asked for. Of a longer text one number counts; two are never joined to
 * a third. `NumberField` reads by these.
 */

/** Chinese keyboards write "１，２８０。５". */
const plain = (text: string) => text.normalize('NFKC').replace(/(^|\d)。/g, '$1.')

const digitsOf = (text: string) => text.replace(/\D/g, '')

const longest = (parts: string[] | null) =>
  (parts ?? []).reduce((one, other) => (other.length > one.length ? other : one), '')

const FIGURE = String.raw`(\d[\d,]*(?:\.\d*)?)`
const FIRST = new RegExp(FIGURE)
/** Where a text holds several figures, the sum is the one that looks like money. */
const SUMS = [`¥\\s*${FIGURE}`, `${FIGURE}\\s*[元块]`, String.raw`(\d[\d,]*\.\d\d)(?!\d)`].map(
  (sum) => new RegExp(sum),
)

/** "1.28万" is no 1.28: better nothing than another number. */
const isScaled = (words: string) => /\d\s*[百千万亿]|\de\d/.test(words)

/** The figure in two parts. "12,5" has a decimal comma, all others group the digits. */
const partsOf = (figure: string) => {
  const [whole, fraction = ''] = figure.replace(/^(\d+),(\d{1,2})$/, '$1.$2').split('.')
  return [digitsOf(whole).replace(/^0+(?=\d)/, ''), fraction.slice(0, 2)]
}

/** "1280" or "12.50". */
const amount = (text: string) => {
  const words = plain(text).replace(/^([\s¥]*)\.(?=\d)/, '$10.')
  if (isScaled(words)) return ''
  const found = [...SUMS, FIRST].reduce<RegExpExecArray | null>((sum, way) => sum ?? way.exec(words), null)
  const [whole, fraction] = partsOf(found?.[1] ?? '')
  return fraction ? `${whole}.${fraction}` : whole
}

/** A whole number. */
const count = (text: string) => {
  const words = plain(text)
  return isScaled(words) ? '' : partsOf(FIRST.exec(words)?.[1] ?? '')[0]
}

const MOBILE = /(?:^|\D)(?:(?:00)?86[ -]?)?(1\d\d[ -]?\d{4}[ -]?\d{4})(?!\d)/g

/** The one mobile number; otherwise all digits, whose length tells that something is wrong. */
const mobile = (text: string) => {
  const words = plain(text)
  const found = new Set([...words.matchAll(MOBILE)].map(([, number]) => digitsOf(number)))
  if (found.size === 1) return [...found][0]
  const digits = digitsOf(words)
  const isJoined = digits.length === 11 && /[^\d\s().+-]/.test(words)
  return isJoined ? longest(words.match(/\d+/g)) : digits
}

/** Codes may be of letters, and come in groups or behind their name: "兑换码：AB12 CD34". */
const code = (text: string) =>
  plain(text)
    .replace(/^[^]*[一-龥]\s*:/, '')
    .replace(/[\s\u200b-\u200f\u202a-\u202e]/g, '')

/** A code of digits alone, also out of the message that brought it. */
const digits = (text: string) => {
  const words = plain(text)
  if (/^[\d\s-]*$/.test(words)) return digitsOf(words)
  return longest(words.replace(/(\d{3})[ -](?=\d{3})/g, '$1').match(/\d+/g))
}

const ID = /(?:^|[^\dA-Z])(\d{6}[ -]?\d{8}[ -]?\d{3}[\dX])(?![\dA-Z])/

/** An ID number, or that of a passport. */
const id = (text: string) => {
  const words = plain(text).toUpperCase()
  return (ID.exec(words)?.[1] ?? code(words)).replace(/[^\dA-Z]/g, '')
}

export const typed = { amount, count, mobile, code, digits, id }

export type NumberKind = keyof typeof typed

/** What stands in the field until it is left: after a comma or a point more may follow. */
export const whileTyping = (text: string, value: string) => {
  const words = plain(text)
  return /^[\d,.]*$/.test(words) && digitsOf(words) === digitsOf(value) ? words : value
}
