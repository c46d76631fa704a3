import { minuteText, now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import { circleOf, earnedFrom, isSettled } from '../records/dealers.ts'
import { service } from '../records/operator.ts'
import { dealerWallet, sum, takeOut } from '../records/wallets.ts'
import { needUser, once, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { backOffice, needAdmin } from './backOffice.ts'

/** Somebody wants his earnings. */
interface Application {
  id: number
  user_id: number
  money: string
  /** The fee. */
  commission: string
  pay_type: number
  /** 10 under review, 20 approved, 30 refused, 40 paid. */
  apply_status: number
  bank_card: string
  bank_card_id: string
  alipay_account: string
  /** Unix seconds. */
  at: number
}

const [LEAST, FEE] = ['10.00', 0.006]
const BANKS = ['中国工商银行', '杭州银行', '中国建设银行', '中国农业银行', '招商银行']

/** The applications, the newest first; and what merchants have left of the orders that were refunded to buyers. */
export const withdrawals = themeMemory(() => ({
  applications: [] as Application[],
  merchants: new Map<number, { balance: string }>(),
}))

const apply = (applications: Application[], given: Partial<Application>) => {
  const row: Application = {
    ...{ id: applications.length + 1, user_id: 0, money: '0.00', pay_type: 10, apply_status: 10, at: now() },
    ...{ bank_card: '', bank_card_id: '', alipay_account: '' },
    ...given,
    commission: money(Math.round(cents(given.money) * FEE)),
  }
  applications.unshift(row)
  return row
}

const merchantPurse = ({ shop }: Call, busId: number) => {
  const { merchants } = withdrawals(shop)
  const purse = merchants.get(busId) ?? { balance: '186.40' }
  merchants.set(busId, purse)
  return purse
}

/** A merchant's, or the person's own: his commissions and refunds lie together. */
const purseOf = (call: Call) =>
  call.params.bus_id
    ? merchantPurse(call, needAdmin(call).bus_id)
    : dealerWallet(call.shop, needUser(call).user_id)

const setting = (call: Call) => {
  const { user_id, real_name, real_idcard: id_card } = needUser(call)
  const last = withdrawals(call.shop).applications.find((one) => one.user_id === user_id && one.bank_card)
  return {
    ...{ pay_type: ['10', '20', '30'], min_money: LEAST, commission: '0.60', kf: service },
    ...{ money: purseOf(call).balance, real_name, id_card },
    ...{ real_bank_card: last?.bank_card ?? '', bank_card_id: last?.bank_card_id ?? '' },
  }
}

const ownOf = (call: Call) => {
  const { user_id } = needUser(call)
  return withdrawals(call.shop).applications.filter((one) => one.user_id === user_id)
}

const rowOf = ({ at, ...row }: Application) => ({ ...row, create_time: minuteText(at) })

/** What distributors and merchants have earned leaves the platform once the operator has looked at it. */
export default {
  routes: {
    'user.dealer.Withdraw/getSetInfo': setting,
    'dealerfree.Dealerfree/getDealerFreeInfo': setting,
    'user.dealer.Bank/getBankList': () => BANKS.map((name, place) => ({ id: place + 1, name })),
    'user.dealer.Withdraw/applyCashWithdrawal': once((call) => {
      const { user_id } = needUser(call)
      const { money: amount = '', pay_type, bank_card = '', alipay_account = '', ...form } = call.params
      const purse = purseOf(call)
      const wanted = cents(amount)
      if (!(wanted >= cents(LEAST)) || wanted > cents(purse.balance)) throw new Refusal('提现金额超出限制')
      const isComplete: Record<string, boolean> = {
        10: true,
        20: Boolean(alipay_account && form.alipay_name),
        30: Boolean(bank_card && form.bank_account && form.id_card && form.bank_name),
      }
      if (!isComplete[pay_type]) throw new Refusal('请填写完整的收款信息')
      purse.balance = money(cents(purse.balance) - wanted)
      const { applications } = withdrawals(call.shop)
      const account = { bank_card, bank_card_id: form.bank_name ?? '', alipay_account }
      return apply(applications, { ...account, user_id, money: money(wanted), pay_type: Number(pay_type) }).id
    }),
    'user.dealer.Withdraw/withdrawDetail': (call) => {
      const { apply_status: status = '0', list_rows: listRow, ...params } = call.params
      const own = ownOf(call)
      const rows = own.filter((one) => status === '0' || String(one.apply_status) === status)
      return {
        money: dealerWallet(call.shop, needUser(call).user_id).balance,
        withdrawals: sum(own.filter(({ apply_status }) => apply_status !== 30)),
        list: pageOf(rows.map(rowOf), { ...params, ...(listRow && { listRow }) }),
      }
    },
    'user.dealer.Withdraw/applySuccess': (call) => {
      const found = ownOf(call).find(({ id }) => String(id) === call.params.id)
      if (!found) throw new Refusal('没有找到这笔提现')
      return rowOf(found)
    },
    'dealerfree.Dealerfree/getBusinessDealerMoneyInfo': (call) => ({
      ...{ withdrawals: '642.80', surplus_money: merchantPurse(call, needAdmin(call).bus_id).balance },
      ...{ total_consumption: '12860.00', money: '94.20' },
      dealer_free_explain:
        '<p>顾客下单免单后，返还的金额按营业额逐日释放。</p><p>满 10 元可以提现，1 至 3 个工作日到账。</p>',
    }),
  },
  compose(shop) {
    const link = 'pages/subPages/withdraw/business/index?bus_id=BUS_ID'
    backOffice(shop).menu.push({ id: 'dealer_free', title: '免单收益', motif: '🎁', link, ofAdmin: true })
  },
  history(shop) {
    const [{ user_id }] = shop.users
    const { commissions } = circleOf(shop, user_id)
    const settled = (at?: number) => cents(earnedFrom(commissions.filter((one) => isSettled(one, at))))
    const { withdrawals: rows, taken } = takeOut(settled, 5, [10, 40, 30], 0.2)
    const purse = dealerWallet(shop, user_id)
    purse.balance = money(cents(purse.balance) - taken)
    for (const [place, { money: amount, status: apply_status, at }] of [...rows.entries()].reverse()) {
      const pay_type = [10, 30, 10, 20][place % 4]
      apply(withdrawals(shop).applications, {
        ...{ user_id, pay_type, money: amount, apply_status, at },
        ...(pay_type === 30 && { bank_card: '6217001540012382608', bank_card_id: '2' }),
        ...(pay_type === 20 && { alipay_account: '13800000000' }),
      })
    }
  },
} satisfies Theme
