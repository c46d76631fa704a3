/*
 * Shows a user's balance and points, takes recharges and withdrawals, and lists past movements.
 * Amounts are whole cents inside and become text through `money` on the way out, while points are
 * plain counts. Both ways of moving money check everything first and leave the booking to the
 * purse records, from which the list is read.
 */
import { DAY } from '../clock.ts'
import { payFor, typedAmount } from '../payments.ts'
import { cents, money } from '../prices.ts'
import {
  balanceOf,
  BALANCE_WORD,
  ledger,
  openLedger,
  rechargePlans,
  takeOut,
  topUp,
  type Movement,
} from '../records/purse.ts'
import { needUser, once, pageOf, Refusal, type Theme } from '../theme.ts'

const INCOME = '1'

/** Rows of the ledger: those that went out carry their sign. */
const toRow = ({ time: pay_time, purse, change, explain }: Movement) => ({
  pay_time,
  types: change < 0 ? 2 : 1,
  explain,
  update_money: purse === 'balance' ? money(change) : String(change),
})

/** What somebody has on the balance, and in points: how it comes and goes. */
export default {
  routes: {
    'balance.Balance/balance': (call) => balanceOf(needUser(call)),
    'balance.Balance/balanceAndIntIntegral': (call) => {
      const { user_id } = needUser(call)
      // Missing dates leave the range open: from 0, and up to Infinity, which stays so when a day
      // is added.
      const { start_time: start = 0, end_time: end = Infinity, classs, types = '0' } = call.params
      const purse = classs === '1' ? 'points' : 'balance'
      // For `types`, '0' keeps both directions, '1' what came in, and another value the rest: a
      // change of -500 with '2' compares false with false and stays.
      const rows = ledger(call.shop)
        .filter((one) => one.user_id === user_id && one.purse === purse)
        .filter(({ change }) => types === '0' || change > 0 === (types === INCOME))
        // The last day counts as a whole.
        .filter(({ time }) => time >= Number(start) && time < Number(end) + DAY)
        .map(toRow)
      return pageOf(rows, call.params)
    },
    'balance.Balance/balanceIndex': () => ({ meal: rechargePlans }),
    'balance.Balance/recharge': once((call) => {
      const user = needUser(call)
      const price = typedAmount(call.params.pay_price)
      // In cents, so 0.02 is the least that passes.
      if (price <= 1) throw new Refusal('充值金额需大于0.01')
      if (call.params.pay_type === 'balance') throw new Refusal('余额不能用来充值')
      // Only the exact amount of a plan earns its gift; a sum between two plans doesn't get the
      // lower one's.
      const gift = cents(rechargePlans.find(({ balance }) => cents(balance) === price)?.money)
      const explain = `充值 ${money(price)} 元${gift ? `，赠送 ${money(gift)} 元` : ''}`
      // The credit is handed over as a callback, so `payFor` decides when it is booked.
      return payFor(call, price, explain, () => topUp(call.shop, user, price, gift, explain))
    }),
    'balance.Balance/withdraw': once((call) => {
      const user = needUser(call)
      if (call.params.pay_type !== '10') throw new Refusal('请选择提现方式')
      const amount = typedAmount(call.params.money)
      // Also in cents: from 1.00 to 5000.00, both included.
      if (amount < 100 || amount > 500_000) throw new Refusal('提现金额超出限制')
      takeOut(call.shop, user, amount)
      return '提现申请已提交，预计 1 个工作日内到账'
    }),
  },
  compose(shop) {
    shop.setting.balance = {
      balance_str: BALANCE_WORD,
      integral_str: '积分',
      balance_open: 1,
      withdrawal_open: 1,
      content: '<p>充值即时到账，赠送金额一并到账，只能用来消费。</p><p>余额可在全城合作商家使用。</p>',
    }
  },
  history: openLedger,
} satisfies Theme
