import { DAY, minuteText, monthText, now } from '../clock.ts'
import { typedAmount } from '../payments.ts'
import { cents, money } from '../prices.ts'
import { LEADER_RATE, leaderWallet, merchantWallet, sum, type Purse } from '../records/wallets.ts'
import { Done, needUser, once, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { needAdmin } from './backOffice.ts'

const walletOf = (call: Call) => merchantWallet(call.shop, needAdmin(call).bus_id)
const ownWallet = (call: Call) => leaderWallet(call.shop, needUser(call).user_id)

const take = (purse: Purse, amount: string) => {
  if (cents(amount) > cents(purse.balance)) throw new Refusal('可提现金额不足')
  const at = now()
  const row = { money: amount, status: 2, at, updated: at }
  purse.withdrawals.unshift(row)
  return row
}

/** Days since a leader's last withdrawal. */
const daysSince = ({ withdrawals: [last] }: Purse) =>
  last ? Math.floor((now() - last.at) / DAY) : LEADER_RATE

/** "2026-3" and "2026-03" are the same month. */
const monthAsked = ({ start_time: month = '' }: Record<string, string>) => month.replace(/-(\d)$/, '-0$1')

/** To which money has gone before. */
const CARD = { bank_id: 2, bank_name: '杭州银行', bank_num: '6217********2608' }

const paidOut = (rows: Purse['withdrawals']) => sum(rows.filter(({ status }) => status === 3))

const sheetOf = (wallet: Purse, { params }: Call, setting: object) => {
  const ofMonth = <Row extends { at: number }>(rows: Row[]) =>
    rows.filter(({ at }) => monthText(at) === monthAsked(params))
  const incomes = ofMonth(wallet.incomes)
  const withdrawals = ofMonth(wallet.withdrawals)
  return {
    apply: {
      balance: wallet.balance,
      frozen_balance: wallet.frozen,
      month_income: sum(incomes),
      month_pay: paidOut(withdrawals),
      total: paidOut(wallet.withdrawals),
      service_text: '平台不收取手续费',
      service_pay: '0.00',
    },
    order:
      params.type === '1'
        ? pageOf(
            withdrawals.map(({ money: amount, status, at, updated }) => ({
              apply_pay: amount,
              deserved_pay: amount,
              status,
              create_time: minuteText(at),
              update_time: minuteText(updated),
            })),
            params,
          )
        : pageOf(
            incomes.map(({ name, money: amount, at }) => ({
              goods_name: name,
              money: amount,
              create_time: minuteText(at),
            })),
            params,
          ),
    setting: { withdrawal_type: { 1: 'wechat', 2: 'alipay', 3: 'card' }, ...setting },
    bank: wallet.withdrawals.length ? CARD : null,
  }
}

/** Merchants and group leaders withdraw what they have earned. */
export default {
  routes: {
    'merchant.Wallet/getWalletData': (call) =>
      sheetOf(walletOf(call), call, { money_type: 2, last_time: 0, withdrawal_rate: '0' }),
    'merchant.Wallet/applyWithdrawal': once((call) => {
      const wallet = walletOf(call)
      const amount = wallet.balance
      if (!cents(amount)) throw new Refusal('暂无可提现金额')
      take(wallet, amount).status = 3
      return new Done('已提现至余额')
    }),
    'merchant.Wallet/balanceApplyLog': (call) => {
      const { balance, incomes, withdrawals } = walletOf(call).cash
      const rows =
        call.params.type === '2'
          ? withdrawals.map(({ money: amount, status, at, updated }) => ({
              content: '申请提现',
              balance: amount,
              withdrawal_status: status,
              create_time: minuteText(at),
              withdrawal_time: status === 2 ? null : minuteText(updated),
            }))
          : incomes.map(({ name, money: amount, at }) => ({
              content: name,
              balance: amount,
              create_time: minuteText(at),
            }))
      const withdrawal_type = 'wechat, alipay, card'
      return { now_balance: balance, lists: pageOf(rows, call.params), withdrawal_type }
    },
    'merchant.Wallet/applyBalance': once((call) => {
      if (!call.params.withdrawal_type) throw new Refusal('请选择提现方式')
      const amount = typedAmount(call.params.balance)
      if (amount < 1000 || amount > 500_000) throw new Refusal('提现金额超出限制')
      take(walletOf(call).cash, money(amount))
      return new Done('申请提现成功')
    }),
    'cgp.Reg/txDetail': (call) => {
      const wallet = ownWallet(call)
      return sheetOf(wallet, call, {
        money_type: 1,
        last_time: String(daysSince(wallet)),
        withdrawal_rate: String(LEADER_RATE),
      })
    },
    'cgp.Reg/tx': once((call) => {
      const wallet = ownWallet(call)
      if (!cents(wallet.balance)) throw new Refusal('暂无可提现金额')
      if (daysSince(wallet) < LEADER_RATE) throw new Refusal(`每 ${LEADER_RATE} 天可以提现一次`)
      take(wallet, wallet.balance)
      return new Done('提现申请已提交，预计 1 至 3 个工作日到账')
    }),
  },
} satisfies Theme
