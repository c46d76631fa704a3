/**
 * What people type or paste where a number or a code is asked for. A typed text loses only what groups its characters:
 * what is no number stays whole, and the form refuses it. Of a longer pasted text one number counts; where it could be
 * this one or that, it is none. `NumberField` reads by these.
 */

/** Chinese keyboards write "１，２８０。５". */
const plain = (text: string) => text.normalize('NFKC').replace(/(^|\d)。/g, '$1.')

const withoutBlanks = (text: string) => text.replace(/[\s\u200b-\u200f\u202a-\u202e]/g, '')

const joined = (text: string) => withoutBlanks(plain(text)).replace(/[()-]/g, '')

/** "12,5" has a decimal comma, all others group the digits. "99-128" is no figure. Cents are the least that counts. */
const plainFigure = (text: string) => {
  const sound = text.replace(/^(\d+),(\d{1,2})$/, '$1.$2').replace(/^\.(?=\d)/, '0.')
  const [, whole = '', cents = ''] = /^0*(\d+(?:,\d{3,})*)(?:(\.\d{1,2})\d*)?[.,]?$/.exec(sound) ?? []
  return whole.replaceAll(',', '') + cents
}

const figure = (text: string) => {
  const words = withoutBlanks(plain(text)).replace(/^¥|元$/g, '')
  return plainFigure(words) || words
}

/** Typed or stored, it can be sent. */
export const isFigure = (value: unknown) => /^(\d+|\d{1,3}(,\d{3})+)(\.\d+)?$/.test(String(value))

/** Codes of any kind, with what stands between their groups: only their letters and digits are ours to know. */
const code = (text: string) =>
  withoutBlanks(text).replace(/[０-９Ａ-Ｚａ-ｚ]/g, (character) => character.normalize('NFKC'))

export const typed = {
  amount: figure,
  count: figure,
  mobile: (text: string) => joined(text).replace(/^(\+|00)86(?=1\d{10}$)/, ''),
  digits: joined,
  id: (text: string) => joined(text).toUpperCase(),
  code,
}

export type NumberKind = keyof typeof typed

const FIGURE = /(¥\s*)?(\.?\d[\d,.:/~-]*)(?:(\s*[元块])|([一-龥]))?/g

const isMoment = (figure: string) => /^\d+(:\d+|([-/.]\d+){2})\D*$/.test(figure)

/** "1.28万" is no 1.28, and "5角" no 5: better nothing than another number. */
const isScaled = (words: string) => /\d\s*([十百千万亿角毛分]|[wk]\b)|\de\d/i.test(words)

/** The only figure that is meant: beside a sum "3件" is no amount, and an amount no count. */
const onlyFigure = (text: string, isAmount: boolean) => {
  const words = plain(text)
  const figures = [...words.matchAll(FIGURE)].filter(([, , figure]) => !isMoment(figure))
  const sums = figures.filter(([, sign, , yuan]) => sign ?? yuan)
  const meant = figures.filter((one) => (isAmount ? !(sums.length && one[4]) : !sums.includes(one)))
  return meant.length === 1 && !isScaled(words) ? plainFigure(meant[0][2].replace(/\D+$/, '')) : ''
}

const MOBILE = /(?:^|\D)(?:(?:00)?86[ -]?)?(1\d\d[ -]?\d{4}[ -]?\d{4})(?!\d)/g
const ID = /(?:^|[^\dA-Z])(\d{6}[ -]?\d{8}[ -]?\d{3}[\dX])(?![\dA-Z])/g

/** The number that stands in the text, however often. */
const found = (text: string, pattern: RegExp) => {
  const numbers = new Set([...plain(text).toUpperCase().matchAll(pattern)].map(([, one]) => joined(one)))
  return numbers.size === 1 ? [...numbers][0] : ''
}

/** Behind its name a code stands alone: "卡号：AB12 CD34 密码：5288". */
const LABELLED = [/[码号]\s*[:：]\s*([^一-龥,，;；。]+)/, /[一-龥]\s*[:：]\s*([^一-龥,，;；。]+)/]

const labelled = (text: string) =>
  LABELLED.reduce<RegExpExecArray | null>((code, way) => code ?? way.exec(text), null)?.[1] ?? text

const longest = (parts: string[] | null) =>
  (parts ?? []).reduce((one, other) => (other.length > one.length ? other : one), '')

export const pasted: typeof typed = {
  amount: (text) => onlyFigure(text, true),
  count: (text) => onlyFigure(text, false),
  mobile: (text) => found(text, MOBILE) || typed.mobile(text),
  /** Also out of the message that brought them. A masked number stays as it is. */
  digits: (text) => {
    const words = plain(text)
    if (/^[\d\s*-]*$/.test(words)) return joined(words)
    return longest(words.replace(/([\d*]{3})[ -](?=[\d*]{3})/g, '$1').match(/[\d*]+/g))
  },
  /** An ID number, or that of a passport. */
  id: (text) => found(text, ID) || typed.id(labelled(text)),
  code: (text) => code(labelled(text)),
}
