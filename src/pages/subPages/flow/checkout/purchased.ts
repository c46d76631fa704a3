import { isMissing, isOn, isSame, listOf, readJson, settleNulls } from '@/common/values'
import type { Purchase } from '@/components/purchase/checkoutRoute'
import type { BankOffer, GivingRule, Leader, OrderGoods, ShopOrder } from '../api'
import type { Checkout } from './records'

/** What is bought, by its address and by what the back end says of it. */

export const isBooked = ({ kind }: Purchase) => Boolean(kind.isBooked)

export const hasPackages = (purchase: Purchase) => !purchase.isCart && Boolean(purchase.packages)

/** An appointment that is made before buying. */
const isAppointed = (purchase: Purchase) => !purchase.isCart && purchase.appointment === 'before'

/** One for the whole order; packages have one each. */
export const hasAppointment = (purchase: Purchase) => isAppointed(purchase) && !hasPackages(purchase)
export const hasPackageAppointments = (purchase: Purchase) =>
  isAppointed(purchase) && hasPackages(purchase) && !isBooked(purchase)

const isGroup = ({ orderType }: Purchase) => orderType === 'group'

/** The one goods item; a cart has none. */
export const goodsOf = ({ purchase, answers }: Checkout): OrderGoods => {
  if (purchase.isCart) return { goods_id: '', goods_name: '' }
  const [first] = (answers.preview.goods_list ?? []) as OrderGoods[]
  return first ?? { goods_id: purchase.goodsId, goods_name: '' }
}

/** Of the one goods item. */
export const merchantOf = (checkout: Checkout) =>
  [checkout.answers.preview.bus_id, goodsOf(checkout).bus_id].find((id) => !isMissing(id))

/** A cart's shops, or nothing. Each has the store that was chosen for it, else the one that is proposed. */
export const shopsOf = ({ purchase, choice, answers }: Checkout): ShopOrder[] => {
  if (!purchase.isCart) return []
  const shops = (answers.preview.goods_list ?? []) as ShopOrder[]
  return shops.map((shop) => {
    // Where there is none, the back end may send [].
    const proposed = shop.store?.id ? shop.store : null
    return { ...shop, store: choice.stores[String(shop.id)] ?? proposed }
  })
}

const allGoods = (checkout: Checkout) => [
  goodsOf(checkout),
  ...shopsOf(checkout).flatMap(({ goods_list: goods }) => goods),
]

export const goodsNames = (checkout: Checkout) => allGoods(checkout).map(({ goods_name: name }) => name)

/** The rules that hold. */
export const givenBy = (rules: GivingRule[] = []) =>
  rules.filter(
    ({ is_buy_and_give: isHeld, purchase, give }) => isSame(isHeld, 1) && isOn(purchase) && isOn(give),
  )

/** Pieces that come free with others, which an order doesn't mention. */
export const giftsOf = (checkout: Checkout) =>
  allGoods(checkout).flatMap(({ buy_and_give_rules: rules }) => givenBy(rules))

/** Where there is none, the back end may send {} or []. */
const filled = <Value extends object>(record: Value | unknown[] | null | undefined): Value | null =>
  record && !Array.isArray(record) && Object.keys(record).length ? record : null

/** Of a community order. */
export const leaderOf = ({ answers }: Checkout) => filled<Leader>(answers.preview.bind_reg)

export const bankOf = ({ answers }: Checkout) => filled<BankOffer>(answers.preview.bank)

/** Of a group purchase. */
export const groupOf = ({ purchase, answers }: Checkout) => {
  if (!isGroup(purchase)) return { id: '', size: '' }
  const id = purchase.isCart ? '' : (purchase.groupId ?? '')
  return { id: String(id), size: answers.preview.groups?.join_num ?? '' }
}

/** Some goods can't be given back, and the person has to say so. */
export const needsAgreement = (checkout: Checkout) =>
  isSame(checkout.answers.preview.display_protocol, 1) &&
  allGoods(checkout).some(({ after_sales: refunds }) => isSame(refunds, 10))

/** Every ticket names somebody, with an ID number. */
export const needsIdCard = (checkout: Checkout) => isSame(goodsOf(checkout).id_card, 1)

/** A message to the seller. */
export const asksForRemark = ({ purchase, answers }: Checkout) =>
  !isBooked(purchase) && isSame(answers.preview.order_form?.remark, 1)

export interface AccountField {
  txt: string
  tips: string
  /** What is typed belongs to this question, wherever it stands by now. */
  id: string
}

/** What a top-up has to know. */
export const accountFields = (checkout: Checkout): AccountField[] => {
  if (!checkout.purchase.kind.isTopUp) return []
  const asked = settleNulls(readJson(goodsOf(checkout).yqd_template ?? ''))
  const fields = listOf(asked as Partial<AccountField>[]).map(({ txt = '', tips = '' }) => ({ txt, tips }))
  return fields.map((field, place) => {
    const isAlike = ({ txt, tips }: typeof field) => txt === field.txt && tips === field.tips
    const before = fields.slice(0, place).filter(isAlike).length
    return { ...field, id: JSON.stringify([field.txt, field.tips, before]) }
  })
}

/** One text for each of these. */
export const accountTexts = (checkout: Checkout) =>
  accountFields(checkout).map(({ id }) => checkout.choice.accountTexts[id] ?? '')

/** Why the back end says that this order can't be placed. */
export const errorOf = ({ answers: { preview } }: Checkout) =>
  isOn(preview.has_error) ? preview.error_msg || '该订单暂时无法提交' : ''
