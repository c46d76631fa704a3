import { fromCents, toCents } from '@/common/money'
import { isMainlandMobile } from '@/common/phoneRules'
import type { Numeric, PendingPayment } from '@/common/records'
import { scene_decode } from '@/common/util'
import { isMissing, isSame } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'
import type { CardOffer, CardOnSale } from './api'

export interface OrderOptions extends CardOffer {
  /** "free": bought through a free-bill campaign. */
  from?: string
}

/** What the page was opened with; a printed code says it in short keys. */
export const readOptions = ({ scene, ...options }: LoadOptions): OrderOptions => {
  const { f, c, a, s, m } = scene_decode(scene)
  return {
    card_class_id: options.card_class_id || s,
    card_id: options.card_id || c,
    free_id: options.free_id || f,
    referee_id: options.referee_id || a,
    from: options.from || (m === '1' ? 'free' : ''),
  }
}

export interface OrderForm {
  number: string
  /** These two are proposed as long as nobody has typed or emptied them. */
  user_name?: string
  mobile?: string
}

export const isSoldByCount = (card?: CardOnSale) => isSame(card?.type, 2)

/** 0 for anything but a whole number. */
const countOf = (text: string) => (/^\d+$/.test(text) ? Number(text) : 0)

/** What the button says is to be paid; nothing while that isn't known. */
export const totalOf = (card: CardOnSale | undefined, count: string) => {
  if (!isSoldByCount(card)) return String(card?.unit_price ?? '')
  return countOf(count) && !isMissing(card?.unit_price)
    ? fromCents(toCents(card?.unit_price) * countOf(count))
    : ''
}

/** The card that a link names, or else the first. Friends get back the money for no other one than theirs. */
export const proposedCard = (cards: CardOnSale[], { card_id, from }: OrderOptions) => {
  const named = cards.find(({ card_id: id }) => isSame(id, card_id))
  return named ?? (card_id && from === 'free' ? null : cards[0])
}

/** The first thing that is missing; nothing when the order can be paid. */
export const faultOf = (
  card: CardOnSale | undefined,
  { number, user_name, mobile }: OrderForm,
  proposedMobile = '',
) => {
  if (!card) return '请先选择卡包'
  if (isSoldByCount(card) && !countOf(number)) return '请填次数'
  if (!user_name) return '请填写姓名'
  if (!mobile) return '请填写手机号'
  return isMainlandMobile(mobile, proposedMobile) ? '' : '手机号码格式不正确'
}

/** `card` is missing if it has gone from sale while the payment sheet was open. */
export const toCardOrder = (
  card: CardOnSale | undefined,
  { number, user_name, mobile }: OrderForm,
  referee_id: Numeric,
): PendingPayment => ({
  card_id: card?.card_id,
  free_id: card?.free_id,
  user_name,
  mobile,
  referee_id,
  pay_from: 'cardOrderPay',
  ...(isSoldByCount(card) && { number: countOf(number) }),
})
