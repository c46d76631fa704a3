import { showModal, showToast, withdrawNotices } from '@/platform/dialogs'
import { coverPage } from '@/platform/pages'
import type { Numeric } from './records'
import { sameLogin } from './askLogin'
import { isReadNow } from './basis'
import { getUserId } from './login'
import { showError } from './messages'
import {
  closeTries,
  isAlike,
  isDoubtful,
  isUnderWay,
  keyOf,
  openTries,
  standing,
  type Try,
} from './openTries'

/** What shows how something stands. */
export interface Shown {
  /** When its content was asked for. */
  readonly askedAt: number
  /** Why the back end has not given it at the last try; it has told the person. */
  readonly refusal?: string
  /** Never rejects. `isQuiet`: nobody has asked for it, and nobody is told that it didn't come. */
  refresh(isQuiet?: boolean): Promise<unknown>
}

/**
 * What a tap changes, when it costs something or can be done only once. A page hands it over with what it sends
 * (`Submission`, `OrderPayPopups`); whatever is still open of it is known on every page, and after a restart.
 */
export interface Matter {
  /** Without what was typed: "order 12", "balance of merchant 5". Every page that changes it writes the same. */
  name: string
  /** Of a purchase, their ids: another one with any of them is about the same. */
  goods?: string[]
  /** What may have been done if no answer comes: "订单可能已经取消". */
  guess: string
  /** Where people see what has come of it. */
  record?: Shown
  /** As the record stands now, the tapped button is gone for good; nothing where it has holes. */
  isOver?: () => boolean | undefined
  /** For a form, once its record has been read: takes over what stands there, and tells whether that was typed. */
  confirmSave?: () => boolean
  /** Money or points: nobody gives them twice without being asked. */
  isCostly?: boolean
  /** Goods and cards: whoever pays for them once more may well want more of them. */
  isRepeatable?: boolean
  /** It would take back what is being paid for, and waits until that is clear. */
  isCancelling?: boolean
  /** The order that comes of a purchase, which other pages offer to pay as well. */
  makes?: (order: Numeric) => Matter
  /** Leads to where it would stand. */
  look?: () => unknown
  /** Has the back end ask the provider for the money; never rejects. */
  check?: () => Promise<unknown>
}

const SECOND = 1000
/** The back end should have heard from the provider by then. */
const LONGEST_NOTICE = 300 * SECOND

const UNDER_WAY = '上一次提交还在处理，请稍候'
export const CONFIRMING = '支付确认中'
export const PAID_BEFORE = '上一次支付已经成功'
const UPDATED = '已更新，请核对'
const NOT_READ = '暂时连不上服务，请稍后再试'

/** What stands open of `matter`, for the person who holds the phone. */
const find = ({ name: matter, goods }: Matter, isCostly: boolean) =>
  standing(openTries({ person: String(getUserId()), matter, goods, isCostly }))

const close = (entry: Try) => closeTries(openTries(entry), entry)

/** When somebody wanted to try again who had been told that the first try may have worked. */
export const repeated = new Map<string, number>()

type Paid = Pick<Matter, 'name' | 'goods'>

/** What stands open about paying: each closes if it is about what is paid, and says whether it did. */
const openOffers = new Set<(isPaid: (matter: Paid) => boolean) => boolean>()

/** Gives the function that ends it. */
export const closeOncePaid = (close: (isPaid: (matter: Paid) => boolean) => boolean) => {
  openOffers.add(close)
  return () => void openOffers.delete(close)
}

/** An earlier payment has worked: nobody is still asked to pay, and whoever was hears why. */
export const closeOffers = ({ name: matter, goods }: Paid) => {
  const isPaid = (one: Paid) => isAlike({ matter: one.name, goods: one.goods }, { matter, goods })
  const isTold = [...openOffers].filter((close) => close(isPaid)).length > 0
  if (isTold) showError(PAID_BEFORE)
  return isTold
}

/**
 * For `api.ts`, before a record is asked for: gives what ends the payments that it shows to be over. An older reading
 * may still speak of an earlier payment.
 *
 *     const tell = beforeReading()
 *     const order = await …
 *     tell(orderName(id), isSettled(order))
 *
 * `isPaid`: over because it has been paid, not called off.
 */
export const beforeReading = () => {
  const askedAt = Date.now()
  const person = String(getUserId())
  return (matter: string, isOver?: boolean, isPaid = isOver) => {
    const payments = isOver ? openTries({ person, matter, isCostly: true }) : []
    if (!payments.length || payments.some(({ time }) => time > askedAt)) return
    closeTries(payments)
    if (isPaid && person === String(getUserId())) closeOffers({ name: matter })
  }
}

/** The provider's money is there, and the record still asks for it. */
export const awaitsNotice = (matter: Matter) => {
  const payment = find(matter, true)
  return payment?.state === 'paid' ? payment.time : undefined
}

/** The last try has had no answer yet, or never will. */
export const isInDoubt = (matter: Matter) => {
  const entry = find(matter, Boolean(matter.isCostly))
  return Boolean(entry && isDoubtful(entry))
}

/** Whoever is led to what he has bought needn't hear of its payment. */
export const endNews = (matter: Matter) => {
  const payment = find(matter, true)
  if (payment?.state === 'paid') close(payment)
}

const tell = (message: string) => {
  showToast(message)
  return false
}

export const readAgain = async (record: Shown, check?: Matter['check']) => {
  const uncover = coverPage('正在核对')
  try {
    await check?.()
    return await isReadNow(record)
  } finally {
    uncover()
  }
}

/** Paid, and no record will show it: to be told is enough. */
const isOnlyNews = ({ state }: Try, { isOver, isCancelling }: Matter) =>
  state === 'paid' && !isOver && !isCancelling

const questionOf = (entry: Try, matter: Matter) => {
  const { state, guess } = entry
  const advice = matter.isCancelling ? '取消后可能需要另行申请退款。' : '请先查看，以免重复。'
  if (isOnlyNews(entry, matter)) return `上一次支付已经成功。${advice}`
  if (state === 'paid') return `上一次支付已经成功，可能还没有得到确认。${advice}`
  return `上一次没有收到结果，${guess}。${advice}`
}

/** Whoever goes to see for himself knows then: he is asked again only about money or points. */
const lookAfter = (matter: Matter) => {
  const entry = find(matter, false)
  if (entry && matter.look) close(entry)
  matter.look?.()
}

/** Whoever wants to cancel what he may have paid does not want to pay for it once more. */
const wishOf = (entry: Try, { isCancelling = false }: Matter) =>
  `${isCancelling ? 'cancel ' : ''}${keyOf(entry)}`

/** True when the person wants it all the same. */
const askAbout = async (entry: Try, matter: Matter) => {
  const { isCancelling, look } = matter
  const content = questionOf(entry, matter)
  const release = closeOncePaid((isPaid) => isPaid(matter) && withdrawNotices(content))
  const { confirm, isWithdrawn } = await showModal({
    title: '友情提示',
    content,
    confirmText: look ? '去查看' : '知道了',
    cancelText: isCancelling ? '仍要取消' : '再次提交',
    compulsory: true,
  })
  release()
  if (isWithdrawn) return false
  if (isOnlyNews(entry, matter)) close(entry)
  else if (!confirm) repeated.set(wishOf(entry, matter), Date.now())
  if (confirm) lookAfter(matter)
  return !confirm
}

/** Nobody is asked once more on the way to what he has just asked for. */
const isWanted = (entry: Try, matter: Matter) => {
  const wantedAt = repeated.get(wishOf(entry, matter)) ?? 0
  return wantedAt >= entry.time && Date.now() - wantedAt < 60 * SECOND
}

/**
 * Whether a tap on `matter` may be sent after the try of which `entry` tells. If not, the person hears why: the record
 * is read and shown first, and where it can't end a doubt about money, he decides.
 */
const mayFollow = async (entry: Try, matter: Matter) => {
  const { state, time, isCostly } = entry
  const { record, confirmSave } = matter
  if (isUnderWay(entry)) return tell(UNDER_WAY)
  if (isWanted(entry, matter)) return true
  // Only what would pay once more, or take it back, has to wait for a payment.
  if (isCostly && !matter.isCostly && !matter.isCancelling) return true
  const isDoubt = state !== 'done' && (isCostly || !record)
  // A form is saved on top of what stands there then.
  if (!isDoubt && (!record || confirmSave || record.askedAt >= time)) return true
  const isRead = record && (await readAgain(record, isDoubt && isCostly ? matter.check : undefined))
  if (isRead && (!isDoubt || matter.isOver?.())) {
    close(entry)
    return tell(UPDATED)
  }
  const isConfirming = !isOnlyNews(entry, matter) && (state === 'paid' || (isCostly && matter.isCancelling))
  if (!isDoubt || (isConfirming && record && !isRead)) return tell(NOT_READ)
  if (isConfirming && Date.now() - time < LONGEST_NOTICE) return tell(CONFIRMING)
  return askAbout(entry, matter)
}

/** Asked before anything is sent, and before the person is asked whether he is sure. */
export const mayBegin = async (matter: Matter) => {
  const isStillHe = sameLogin()
  for (const isCostly of [true, false]) {
    const entry = find(matter, isCostly)
    if (entry && !(await mayFollow(entry, matter))) return false
  }
  // Whoever has logged in meanwhile has tapped nothing.
  return isStillHe()
}

const offerLook = async (content: string, matter: Matter) => {
  const { look } = matter
  const { confirm } = await showModal({
    title: '友情提示',
    content,
    showCancel: Boolean(look),
    confirmText: look ? '去查看' : '知道了',
  })
  if (confirm) lookAfter(matter)
}

/** The back end has refused before anything was sent again. It may only mean that the first try has worked. */
export const hearRefusal = (matter: Matter) => {
  const entry = find(matter, Boolean(matter.isCostly))
  if (!entry || !isInDoubt(matter)) return
  repeated.delete(wishOf(entry, matter))
  tellOfFirstTry(matter)
}

/** After an answer was lost: tells what may have been done, and leads there. */
export const tellOfLoss = (matter: Matter, reason: string) =>
  offerLook(
    `${reason ? `${reason}\n` : '暂时没有收到结果，'}${matter.guess}，请先查看再决定是否重试。`,
    matter,
  )

/** After a refusal of what was tried again: it may only mean that the first try has worked. */
export const tellOfFirstTry = (matter: Matter) => offerLook(`上一次没有收到结果，${matter.guess}。`, matter)
