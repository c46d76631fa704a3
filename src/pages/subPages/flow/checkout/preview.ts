import { reactive } from 'vue'
import { reasonOf, tellIfLost } from '@/common/lostConnection'
import { toCents, type Cents } from '@/common/money'
import { Newest } from '@/common/newest'
import type { Answer } from '@/common/requests'
import { isOn, isSame, listOf, readJson } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'
import type { BankOffer, GivingRule, Leader, OrderGoods, OrderPreview, ShopOrder } from '../api'
import type { RechargeField } from './checks'
import { isBooking } from './delivery'

const readFields = (template = '') => listOf(readJson(template) as RechargeField[] | undefined)

/** The rules that hold. */
export const givenBy = (rules: GivingRule[] = []) =>
  rules.filter(({ is_buy_and_give: isHeld }) => isSame(isHeld, 1))

/** The back end writes none as {} or [] too. */
const filled = <Value extends object>(record: Value | unknown[] | null | undefined): Value | null =>
  record && !Array.isArray(record) && Object.keys(record).length ? record : null

/** What the back end says of the order. */
export class Preview {
  answer: OrderPreview = {}
  hasAnswer = false
  /** Why this order can't be placed. */
  error = ''
  isLoading = false
  hasFailed = false
  /** Why it was refused the last time. */
  refusal = ''
  /** When its newest answer was asked for. */
  askedAt = 0
  private query: LoadOptions = {}
  private questions = new Newest()

  open(query: LoadOptions) {
    this.query = query
  }

  /** A cart's shops, or nothing. */
  get shops(): ShopOrder[] {
    return this.query.isCart === '1' ? ((this.answer.goods_list ?? []) as ShopOrder[]) : []
  }

  get goodsData(): OrderGoods {
    const { isCart, goods_id = '' } = this.query
    const [first] = (this.answer.goods_list ?? []) as OrderGoods[]
    return isCart !== '1' && first ? first : { goods_id, goods_name: '' }
  }

  /** Of a community order. */
  get leader() {
    return filled<Leader>(this.answer.bind_reg)
  }

  /** Pieces that come free with others, which an order doesn't mention. */
  get gifts(): GivingRule[] {
    const rows = [this.goodsData, ...this.shops.flatMap(({ goods_list: goods }) => goods)]
    return rows.flatMap(({ buy_and_give_rules: rules }) => givenBy(rules))
  }

  get bank() {
    return filled<BankOffer>(this.answer.bank)
  }

  /** Of a group purchase; "" for others. */
  get groupId() {
    return this.isGroup ? (this.query.group_id ?? '') : ''
  }

  get groupSize() {
    return this.isGroup ? (this.answer.groups?.join_num ?? '') : ''
  }

  private get isGroup() {
    return this.query.order_type === '2'
  }

  /** What whoever leads a group pays less. */
  get leaderDiscount(): Cents {
    const { groups } = this.answer
    const applies = this.isGroup && isSame(groups?.is_commander_discount, 1) && isOn(groups?.is_commander)
    return applies ? toCents(groups?.commander_discount) : 0
  }

  /** A message to the seller. */
  get asksForRemark() {
    return !isBooking(this.query) && isSame(this.answer.order_form?.remark, 1)
  }

  /** Every ticket names somebody, with an ID number. */
  get needsIdCard() {
    return isSame(this.goodsData.id_card, 1)
  }

  /** Some goods can't be given back, and the person has to say so. */
  get cNeedNoRefund() {
    const rows = [this.goodsData, ...this.shops.flatMap(({ goods_list: goods }) => goods)]
    const isFinal = rows.some(({ after_sales: refunds }) => isSame(refunds, 10))
    return isFinal && isSame(this.answer.display_protocol, 1)
  }

  get cExtraFormItemList(): RechargeField[] {
    return this.query.transport_type === '70' ? readFields(this.goodsData.yqd_template) : []
  }

  /**
   * Gives the answer, null for a failure, and nothing once something newer is asked. `complete` fetches what the page
   * needs along with it.
   */
  async ask(
    request: () => Promise<Answer<OrderPreview>>,
    complete: (preview: OrderPreview) => Promise<unknown>,
  ) {
    const isNewest = this.questions.next()
    const askedAt = Date.now()
    this.isLoading = true
    this.hasFailed = false
    this.refusal = ''
    const answer = await request().catch((failure) => {
      if (isNewest()) tellIfLost(failure)
      if (isNewest()) this.refusal = reasonOf(failure)
      return null
    })
    if (answer && isNewest()) await complete(answer.data)
    if (!isNewest()) return undefined
    this.isLoading = false
    this.hasFailed = !answer
    if (answer) this.askedAt = askedAt
    return answer
  }

  take(data: OrderPreview) {
    this.error = isOn(data.has_error) ? data.error_msg || '该订单暂时无法提交' : ''
    this.answer = data
    this.hasAnswer = true
  }

  /** The page is gone: what is on its way no longer counts. */
  close() {
    this.questions.drop()
  }
}

export const orderPreview = () => reactive(new Preview()) as Preview
