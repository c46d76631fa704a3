import type { Numeric } from '@/common/records'
import { getParams, getUrlParams, safeDecode, scene_decode } from '@/common/util'
import { isMissing, isRecord, readJson } from '@/common/values'
import { pageLink, type LoadOptions } from '@/platform/routes'
import type { PrizeKind } from './api'

/** How the members of a code are called in a QR code's short text. */
const SHORT_KEYS = {
  luck_id: 'a',
  luck_code: 'b',
  hit_id: 'c',
  period_id: 'p',
  praise_id: 'h',
  blessing_id: 'l',
  prize_index: 'k',
  user_id: 'j',
  order_id: 'o',
  code: 'd',
  card_user_id: 'ci',
}

type Member = keyof typeof SHORT_KEYS
/** What a customer shows at the counter: an order, a prize or a card. Members are empty when absent. */
export type WriteOffCode = Record<Member, string>

const members = Object.keys(SHORT_KEYS) as Member[]

const codeOf = (read: (member: Member) => unknown) =>
  Object.fromEntries(members.map((member) => [member, String(read(member) ?? '')])) as WriteOffCode

const shortCode = (scene: string | undefined) => {
  const values = scene_decode(scene)
  return codeOf((member) => values[SHORT_KEYS[member]])
}

const readRecord = (text: string) => {
  const record = readJson(text)
  return isRecord(record) ? codeOf((member) => record[member]) : undefined
}

/** Reads a parameter of an address. Both may be escaped, the address as a whole. */
const parameter = (name: string, text: string) =>
  safeDecode(getParams(name, text, true) ?? getParams(name, safeDecode(text), true) ?? '')

const readText = (text: string) => {
  if (text.includes('scene')) return shortCode(parameter('scene', text))
  return text.includes('http') ? shortCode(parameter('param', text)) : readRecord(text)
}

/** These would change the route of the page that the code is handed to: no code of ours has them. */
const isForeign = (text: string) => /[%&#]/.test(text)

/** Nothing for what is no write-off code. */
export const readCode = (text: string) => {
  const code = readText(text)
  return code && [code.code, code.order_id, code.card_user_id].some(isForeign) ? undefined : code
}

const TICKET = /^https?:\/\/(?:[^#]*#|[^?#]*)\/(pages\/subPages\/business\/index\?[^#]*)/

/** A campaign's ticket is the address of the merchant's home, on any host: nothing is taken from it but these ids. */
export const readTicket = (text: string) => {
  const { assist_help_id, user_id } = getUrlParams(TICKET.exec(text)?.[1])
  return assist_help_id ? { assist_help_id, user_id } : undefined
}

/** Whether it was scanned or named by the link that opened the page. */
export const ticketMatter = (id: string) => ({
  name: `campaign ticket ${id}`,
  guess: '奖品可能已经核销成功',
})

const LOTTERY: Member[] = ['luck_id', 'luck_code', 'hit_id']
const BLESSING: Member[] = ['blessing_id', 'prize_index', 'user_id']

/** The prize that the page was opened for. */
export const askedPrize = ({ scene, ...options }: LoadOptions) => {
  const pick = (from: LoadOptions, names: Member[]) =>
    codeOf((member) => (names.includes(member) ? from[member] : ''))
  const whole = [BLESSING, LOTTERY].find((names) => names.every((name) => options[name]))
  if (whole) return pick(options, whole)
  const scanned = shortCode(scene)
  return scanned.luck_id ? pick(scanned, LOTTERY) : undefined
}

export interface Counter {
  bus_id: Numeric
  store_id: Numeric
}

export interface Prize {
  kind: PrizeKind
  /** Names the prize without its code, as the phone stores this name. */
  name: string
  question: string
  form: Record<string, Numeric>
}

/** `wasScanned`: at the counter, and not named by the link that opened the page. */
export const prizeOf = (
  code: WriteOffCode,
  { bus_id, store_id }: Counter,
  wasScanned = true,
): Prize | undefined => {
  const { luck_id, luck_code, hit_id, period_id, praise_id, blessing_id, prize_index, user_id } = code
  if (luck_id) {
    const place = wasScanned ? { store_id, period_id } : { store_id: '', period_id: 0 }
    const form = { bus_id, luck_code, luck_id, hit_id, ...place }
    return {
      kind: 'lottery',
      name: `lottery ${luck_id} win ${hit_id}`,
      question: `确认核销:${luck_code}`,
      form,
    }
  }
  const form = { prize_index, user_id, bus_id, store_id, bus_new: bus_id ? 1 : '' }
  const winner = `prize ${prize_index} of ${user_id}`
  if (praise_id) {
    return {
      kind: 'likes',
      name: `likes ${praise_id} ${winner}`,
      question: '确认核销',
      form: { praise_id, ...form },
    }
  }
  if (!blessing_id) return undefined
  return {
    kind: 'blessing',
    name: `blessing ${blessing_id} ${winner}`,
    question: wasScanned ? '确认核销' : '确认核销?',
    form: { blessing_id, ...form },
  }
}

/** A lottery's prize needs all of its members. */
export const canBeSent = ({ kind, form }: Prize) =>
  kind !== 'lottery' ||
  [form.bus_id, form.luck_code, form.luck_id, form.hit_id].every((one) => !isMissing(one))

/** The desk proposes the counter's store. */
export const deskRoute = (code: string, { bus_id, store_id }: Counter, order_id = '') =>
  pageLink('pages/mainPages/order/selfcancel', {
    order_type: 'store',
    code,
    bus_id,
    store_id,
    order_id,
    isurl: 1,
  })

export const cardRoute = (card_user_id: string, counter: Counter) =>
  pageLink('pages/subPages/card/cancel', { card_user_id, ...counter })

/** Where a code is written off: on another page, here as a prize, or nowhere. */
export const placeOf = (code: WriteOffCode, counter: Counter): string | Prize | undefined => {
  if (code.card_user_id) return cardRoute(code.card_user_id, counter)
  return prizeOf(code, counter) ?? (code.order_id ? deskRoute(code.code, counter, code.order_id) : undefined)
}
