import type { AccountName } from '../../src/pages/subPages/withdraw/applications.ts'
import { minuteText, now } from '../clock.ts'
import { typedAmount } from '../payments.ts'
import { cents, money } from '../prices.ts'
import { service } from '../records/operator.ts'
import { turnoverOf } from '../records/freeBill.ts'
import { dealerWallet, freeBillWallet, isPaidOut, sum, takeOutRegularly } from '../records/wallets.ts'
import type { Shop } from '../shop.ts'
import { needUser, once, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { backOffice, needAdmin } from './backOffice.ts'

/** Somebody wants his earnings. */
interface Application {
  id: number
  user_id: number
  /** Of a merchant's free bills; the others are the person's own commissions. */
  bus_id?: number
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
/** Where the money can go, and what the operator has to know to send it there. */
const ACCOUNTS: Record<string, AccountName[]> = {
  10: [],
  20: ['alipay_name', 'alipay_account'],
  30: ['bank_account', 'id_card', 'bank_name', 'bank_card'],
}
const BANKS = ['中国工商银行', '杭州银行', '中国建设银行', '中国农业银行', '招商银行']

/** The newest first. */
export const withdrawals = themeMemory(() => ({ applications: [] as Application[] }))

const apply = (shop: Shop, given: Partial<Application>) => {
  const { applications } = withdrawals(shop)
  const row: Application = {
    id: applications.length + 1,
    user_id: 0,
    money: '0.00',
    pay_type: 10,
    apply_status: 10,
    at: now(),
    bank_card: '',
    bank_card_id: '',
    alipay_account: '',
    ...given,
    commission: money(Math.round(cents(given.money) * FEE)),
  }
  applications.unshift(row)
  return row
}

/** What free bills have brought a merchant, or the person's own commissions. */
const purseOf = (call: Call) =>
  call.params.bus_id
    ? freeBillWallet(call.shop, needAdmin(call).bus_id)
    : dealerWallet(call.shop, needUser(call).user_id)

const setting = (call: Call) => {
  const { user_id, real_name, real_idcard: id_card } = needUser(call)
  const last = withdrawals(call.shop).applications.find((one) => one.user_id === user_id && one.bank_card)
  return {
    pay_type: Object.keys(ACCOUNTS),
    min_money: LEAST,
    commission: '0.60',
    kf: service,
    money: purseOf(call).balance,
    real_name,
    id_card,
    real_bank_card: last?.bank_card ?? '',
    bank_card_id: last?.bank_card_id ?? '',
  }
}

const ownOf = (call: Call) => {
  const { user_id } = needUser(call)
  const own = withdrawals(call.shop).applications.filter((one) => one.user_id === user_id)
  for (const one of own) if (one.apply_status === 10 && isPaidOut(one.at)) one.apply_status = 40
  return own
}

const rowOf = ({ at, bus_id: _, ...row }: Application) => ({ ...row, create_time: minuteText(at) })

/** What distributors and merchants have earned leaves the platform once the operator has looked at it. */
export default {
  routes: {
    'user.dealer.Withdraw/getSetInfo': setting,
    'dealerfree.Dealerfree/getDealerFreeInfo': setting,
    'user.dealer.Bank/getBankList': () => BANKS.map((name, place) => ({ id: place + 1, name })),
    'user.dealer.Withdraw/applyCashWithdrawal': once((call) => {
      const { user_id } = needUser(call)
      const { money: amount, pay_type, bank_name: bank_card_id = '', ...form } = call.params
      const purse = purseOf(call)
      const wanted = typedAmount(amount)
      if (wanted < cents(LEAST) || wanted > cents(purse.balance)) throw new Refusal('提现金额超出限制')
      const needed = ACCOUNTS[pay_type]
      if (!needed?.every((name) => call.params[name])) throw new Refusal('请填写完整的收款信息')
      purse.withdrawals.unshift({ money: money(wanted), status: 2, at: now(), updated: now() })
      return apply(call.shop, {
        ...Object.fromEntries(needed.map((name) => [name, form[name]])),
        user_id,
        bus_id: Number(call.params.bus_id) || undefined,
        money: money(wanted),
        pay_type: Number(pay_type),
        bank_card_id,
      }).id
    }),
    'user.dealer.Withdraw/withdrawDetail': (call) => {
      const { apply_status: status = '0', list_rows: listRow, bus_id: merchant = '', ...params } = call.params
      const own = ownOf(call).filter(({ bus_id = '' }) => String(bus_id) === merchant)
      const rows = own.filter((one) => status === '0' || String(one.apply_status) === status)
      return {
        money: purseOf(call).balance,
        withdrawals: sum(own.filter(({ apply_status }) => apply_status === 40)),
        list: pageOf(rows.map(rowOf), { ...params, ...(listRow && { listRow }) }),
      }
    },
    'user.dealer.Withdraw/applySuccess': (call) => {
      const found = ownOf(call).find(({ id }) => String(id) === call.params.id)
      if (!found) throw new Refusal('没有找到这笔提现')
      return rowOf(found)
    },
    'dealerfree.Dealerfree/getBusinessDealerMoneyInfo': (call) => {
      const { incomes, frozen } = purseOf(call)
      const turnover = turnoverOf(call.shop, needAdmin(call).bus_id)
      const earned = cents(sum(incomes))
      return {
        withdrawals: money(earned - cents(frozen)),
        surplus_money: frozen,
        total_consumption: money(turnover),
        money: money(turnover - earned),
        dealer_free_explain:
          '<p>总交易里返还给顾客的部分为未收益，其余在 3 天后成为收益。</p><p>满 10 元可以提现，1 至 3 个工作日到账。</p>',
      }
    },
  },
  compose(shop) {
    const link = 'pages/subPages/withdraw/business/index?bus_id=BUS_ID'
    backOffice(shop).menu.push({
      sort: 80,
      id: 'dealer_free',
      title: '免单收益',
      motif: '🎁',
      link,
      ofAdmin: true,
    })
  },
  history(shop) {
    const [{ user_id }] = shop.users
    const purse = dealerWallet(shop, user_id)
    takeOutRegularly(purse, 5, [2, 3], 0.2)
    const states = [0, 0, 10, 40, 30]
    for (const [place, { money: amount, status, at }] of [...purse.withdrawals.entries()].reverse()) {
      const pay_type = [10, 30, 10, 20][place % 4]
      apply(shop, {
        user_id,
        pay_type,
        money: amount,
        apply_status: states[status],
        at,
        ...(pay_type === 30 && { bank_card: '6217001540012382608', bank_card_id: '2' }),
        ...(pay_type === 20 && { alipay_account: '13800000000' }),
      })
    }
  },
} satisfies Theme
