import { registerPlugin } from '@capacitor/core'
import { showActionSheet } from './dialogs'
import { isPhone } from './system'
import { isWechatInstalled, startWechat } from './wechat'

export interface PayResult {
  errMsg: string
  /** Why it has failed, for the person to read. */
  reason?: string
  /** Not known yet: the money may have gone. */
  isUndecided?: boolean
  /** The answer that may still come, once nobody waits for it any longer. */
  later?: Promise<PayResult>
  [member: string]: unknown
}

interface AlipayPlugin {
  pay(options: { orderInfo: string }): Promise<{ resultStatus: string; memo?: string }>
}

const Alipay = registerPlugin<AlipayPlugin>('Alipay')

/** Alipay's codes. */
const PAID = '9000'
const CANCELLED = '6001'
const NO_ANSWER = 'no answer'
/** 8000 and 6004: Alipay doesn't know yet whether the order has been paid. */
const UNDECIDED = new RegExp(`^(8000|6004|${NO_ANSWER})\\b`)

const NOT_HERE = '浏览器中无法使用微信或支付宝支付，请在手机 App 中支付，或改用其他方式（如有）'

const failure = (reason: string): PayResult => ({
  errMsg: `requestPayment:fail ${reason}`,
  ...(UNDECIDED.test(reason) && { isUndecided: true }),
  ...(reason === NOT_HERE && { reason }),
})

const readRecord = (orderInfo: unknown): Record<string, unknown> => {
  try {
    const record: unknown = typeof orderInfo === 'string' ? JSON.parse(orderInfo) : orderInfo
    return typeof record === 'object' && record !== null ? (record as Record<string, unknown>) : {}
  } catch {
    return {}
  }
}

export const lacksWechat = async () => isPhone() && !(await isWechatInstalled().catch(() => true))

const LONGEST_SILENCE = 5000

/**
 * Payment apps answer only if people come back by their button. If somebody comes back in another way, say by the
 * phone's app switcher, the answer may never come: after some seconds the payment counts as undecided.
 */
const answerOnReturn = async (answer: Promise<PayResult>) => {
  let timer = 0
  let onVisibility = () => {}
  const silence = new Promise<never>((_, reject) => {
    onVisibility = () => {
      clearTimeout(timer)
      if (document.visibilityState === 'hidden') return
      timer = window.setTimeout(() => reject({ ...failure(NO_ANSWER), later: answer }), LONGEST_SILENCE)
    }
  })
  document.addEventListener('visibilitychange', onVisibility)
  try {
    return await Promise.race([answer, silence])
  } finally {
    clearTimeout(timer)
    document.removeEventListener('visibilitychange', onVisibility)
  }
}

const payByWechat = async (orderInfo: unknown) => {
  const order = readRecord(orderInfo)
  const read = (name: string) => String(order[name] ?? order[name.toLowerCase()] ?? '')
  const { CapacitorWechat } = await startWechat()
  await CapacitorWechat.sendPaymentRequest({
    partnerId: read('partnerId'),
    prepayId: read('prepayId'),
    nonceStr: read('nonceStr'),
    timeStamp: read('timeStamp'),
    package: read('package'),
    sign: read('sign'),
  })
}

const payByAlipay = async (orderInfo: unknown) => {
  const { resultStatus, memo = '' } = await Alipay.pay({ orderInfo: String(orderInfo) })
  // On an iPhone it may be a number.
  const status = String(resultStatus)
  if (status === CANCELLED) throw new Error('cancel')
  if (status !== PAID) throw new Error(`${status} ${memo}`.trim())
}

/** A further one also needs a row in `components/payment/ways.ts`. */
const PROVIDERS = { wechat: payByWechat, alipay: payByAlipay }
export type PayProvider = keyof typeof PROVIDERS

/** In a browser nobody can pay. For trying out the app, a back end may mark its payment data as a rehearsal. */
const rehearse = async (orderInfo: unknown) => {
  const { rehearsal, notice } = readRecord(orderInfo)
  if (rehearsal !== true) throw new Error(NOT_HERE)
  const choice = await showActionSheet(['演练：支付成功', '演练：取消支付', '演练：支付失败'])
  if (choice !== 0) throw new Error(choice === 2 ? 'rehearsed' : 'cancel')
  // A real provider would tell the shop by itself.
  if (typeof notice === 'string') await fetch(notice).catch(() => undefined)
}

const ask = async (provider: PayProvider, orderInfo: unknown): Promise<PayResult> => {
  try {
    await (isPhone() ? PROVIDERS[provider](orderInfo) : rehearse(orderInfo))
  } catch (error) {
    throw failure(error instanceof Error ? error.message : String(error))
  }
  return { errMsg: 'requestPayment:ok' }
}

/** `orderInfo`: the back end's data for the provider. Rejects with a `PayResult` unless it has been paid. */
export const requestPayment = (provider: PayProvider, orderInfo: unknown) => {
  const answer = ask(provider, orderInfo)
  return isPhone() ? answerOnReturn(answer) : answer
}
