/** Money is counted in whole cents. Texts such as "12.50" are only for answers, requests and the screen. */
export type Cents = number

export const toCents = (amount: unknown): Cents => {
  // As a text, a computed number may be "5.6e-17". Some texts group their thousands.
  const text = typeof amount === 'number' ? amount.toFixed(4) : String(amount ?? '').replaceAll(',', '')
  const match = /^\s*([-+]?)(\d*)(?:\.(\d*))?/.exec(text)
  if (!match) return 0
  const [, sign, whole, fraction = ''] = match
  const digits = `${fraction}000`
  const cents = Number(whole || 0) * 100 + Number(digits.slice(0, 2)) + (Number(digits[2]) >= 5 ? 1 : 0)
  return sign === '-' && cents ? -cents : cents
}

/** "12.50" */
export const fromCents = (cents: Cents) => {
  const whole = Math.round(cents) || 0
  const digits = String(Math.abs(whole)).padStart(3, '0')
  return `${whole < 0 ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`
}

/** With the rate 0.85, or 8.5 of 10 `parts`: rounded half up to the cent. */
export const timesRate = (cents: Cents, rate: unknown, parts = 1): Cents => {
  const [, fraction = ''] = String(rate).split('.')
  const scale = 10 ** fraction.length
  return Math.round((cents * Math.round(Number(rate) * scale)) / (scale * parts)) || 0
}

/** As `Price` takes it: from 10000 yuan on in units of "万", such as 1.23万. */
export const briefAmount = (amount: unknown) => {
  const cents = toCents(amount)
  return cents < toCents(10000)
    ? { value: fromCents(cents) }
    : { value: fromCents(cents / 10000), unit: '万' }
}
