/**
 * What people type or paste where a number is asked for. Of a longer text one number counts; two are never joined to
 * a third, and where it could be this one or that, it is none. `NumberField` reads by these.
 */

/** Chinese keyboards write "１，２８０。５". */
const plain = (text: string) => text.normalize('NFKC').replace(/(^|\d)。/g, '$1.')

const digitsOf = (text: string) => text.replace(/\D/g, '')

const longest = (parts: string[] | null) =>
  (parts ?? []).reduce((one, other) => (other.length > one.length ? other : one), '')

const FIGURE = /(¥\s*)?(\d[\d,.:/~-]*)(?:(\s*[元块])|([一-龥]))?/g

const isMoment = (figure: string) => /^\d+(:\d+|([-/.]\d+){2})\D*$/.test(figure)

/** "1.28万" is no 1.28, and "5角" no 5: better nothing than another number. */
const isScaled = (words: string) => /\d\s*([十百千万亿角毛分]|[wk]\b)|\de\d/i.test(words)

/** "12,5" has a decimal comma, all others group the digits. "99-128" is no figure. */
const plainFigure = (figure: string) => {
  const sound = figure.replace(/\D+$/, '').replace(/^(\d+),(\d{1,2})$/, '$1.$2')
  return /^\d+(,\d{3,})*(\.\d+)?$/.test(sound) ? sound.replaceAll(',', '') : ''
}

const figuresOf = (text: string) => {
  const words = plain(text).replace(/(^|[^\d.])\.(?=\d)/g, '$10.')
  if (isScaled(words)) return []
  return [...words.matchAll(FIGURE)]
    .filter(([, , figure]) => !isMoment(figure))
    .map(([, sign, figure, yuan, unit]) => ({
      figure: plainFigure(figure),
      isMoney: Boolean(sign ?? yuan),
      isCounted: Boolean(unit),
    }))
}

/** With at most two decimals. Of several nobody knows which is meant. */
const only = (figures: { figure: string }[]) => {
  if (figures.length !== 1) return ''
  const [whole, fraction] = figures[0].figure.replace(/^0+(?=\d)/, '').split('.')
  return fraction ? `${whole}.${fraction.slice(0, 2)}` : whole
}

/** "1280" or "12.50". Beside a sum "3件" is none. */
const amount = (text: string) => {
  const figures = figuresOf(text)
  const hasSum = figures.some(({ isMoney }) => isMoney)
  return only(figures.filter(({ isCounted }) => !(hasSum && isCounted)))
}

/** How many, or how much of it. */
const quantity = (text: string) => only(figuresOf(text).filter(({ isMoney }) => !isMoney))

/** A whole number. */
const count = (text: string) => quantity(text).split('.')[0]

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

/** Behind the name of a code it stands alone: "兑换码：AB12 CD34，5月到期". */
const LABELLED = [/码\s*:\s*([^一-龥,;。]+)/, /[一-龥]\s*:\s*([^一-龥,;。]+)/]

/** Codes may be of letters, and come in groups. */
const code = (text: string) => {
  const words = plain(text)
  const found = LABELLED.reduce<RegExpExecArray | null>((code, way) => code ?? way.exec(words), null)
  return (found?.[1] ?? words).replace(/[\s\u200b-\u200f\u202a-\u202e]/g, '')
}

/** A code of digits alone, also out of the message that brought it. */
const digits = (text: string) => {
  const words = plain(text)
  if (/^[\d\s-]*$/.test(words)) return digitsOf(words)
  return longest(words.replace(/(\d{3})[ -](?=\d{3})/g, '$1').match(/\d+/g))
}

const ID = /(?:^|[^\dA-Z])(\d{6}[ -]?\d{8}[ -]?\d{3}[\dX])(?![\dA-Z])/g

/** An ID number, or that of a passport. */
const id = (text: string) => {
  const words = plain(text).toUpperCase()
  const [found = code(words), other] = [...words.matchAll(ID)].map(([, number]) => number)
  return other ? '' : found.replace(/[^\dA-Z]/g, '')
}

export const typed = { amount, quantity, count, mobile, code, digits, id }

export type NumberKind = keyof typeof typed

/**
 * A typed digit in an amount, with what stands before and behind the cursor: nothing is kept beyond the cents, and ".5"
 * is 0.5.
 */
export const afterDigit = (ahead: string, behind: string) => {
  const text = ahead + behind
  const isBeyondCents = plain(ahead).includes('.') && /^[^.]*\.\d{3}$/.test(plain(text))
  const kept = isBeyondCents ? text.slice(0, -1) : text
  const zero = /^\.\d/.test(plain(kept)) ? '0' : ''
  return [zero + kept.slice(0, ahead.length), kept.slice(ahead.length)]
}

/**
 * `text` with room for it: of what was put into `before`, the last characters go. A keyboard may have composed anew
 * what stood there, so only what differs counts.
 */
export const withRoom = (before: string, text: string, isTooLong: (text: string) => boolean) => {
  let start = 0
  while (start < text.length && text[start] === before[start]) start++
  let end = text.length
  const longer = text.length - before.length
  while (end > start && end - longer > start && text[end - 1] === before[end - 1 - longer]) end--
  const tail = text.slice(end)
  while (end > start && isTooLong(text.slice(0, end) + tail)) end--
  return text.slice(0, end) + tail
}
