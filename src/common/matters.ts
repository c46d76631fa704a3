import { showModal, showToast, withdrawNotices } from '@/platform/dialogs'
import { coverPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import type { Numeric } from './records'
import { sameLogin } from './askLogin'
import { isReadNow } from './basis'
import { getUserId } from './login'
import { outcomeOf, untoldReason } from './lostConnection'
import { showError } from './messages'

/**
 * What somebody has tried that costs something or can be done only once stays open until he knows what has come of it:
 * one entry for each person and matter, kept on the phone, since people restart what hangs.
 *
 * | What happens | The entry becomes |
 * |---|---|
 * | the request leaves, or what goes ahead of it (`prepare`) | `sent` |
 * | that fails, so that nothing is sent | what it was before |
 * | a success while the person looks | `done` where a record shows it: what was read before doesn't; otherwise it ends |
 * | a success after he has gone on | `unclear` |
 * | a refusal | it ends, as when the provider calls it off; what costs nothing is open again only if nobody was told |
 * | no answer | `unclear` |
 * | the provider is asked for the money | `asked` |
 * | the provider has the money | `paid` until a record shows it; where none will it ends, or is `paid` until whoever has gone on is told |
 * | the provider has called it off | what it was, and as old, if the try before had no answer; a record ends `unclear`, but nothing else |
 * | an order, parking order, coupon or distributor's application, asked for since, leaves nothing to pay | it ends |
 * | "去查看", where neither money nor points are at stake | it ends |
 * | a week, for what can be bought again a day | it ends |
 */
type State = 'sent' | 'done' | 'unclear' | 'asked' | 'paid'

interface Entry extends Pick<Matter, 'guess' | 'isRepeatable'> {
  person: string
  matter: string
  isCostly: boolean
  state: State
  /** Since when. */
  time: number
}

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
const DAY = 24 * 3600 * SECOND
/** No answer takes longer. */
const LONGEST_ANSWER = 60 * SECOND
/** The back end should have heard from the provider by then. */
const LONGEST_NOTICE = 300 * SECOND

const UNDER_WAY = '上一次提交还在处理，请稍候'
export const CONFIRMING = '支付确认中'
export const PAID_BEFORE = '上一次支付已经成功'
const PAID_TWICE = '上一次支付已经成功，共付款两次，请核对'
const UPDATED = '已更新，请核对'
const UPDATED_AFTER_LOSS = '没有收到结果，页面已更新，请核对'
const SAVED_AFTER_LOSS = '已保存成功'
const NOT_SAVED = '没有收到结果，可能没有保存，请核对后再提交'
const NOT_READ = '暂时连不上服务，请稍后再试'

const KEY = 'openMatters'

const readAll = () =>
  (storage.get<Entry[]>(KEY) ?? []).filter(
    ({ time, isRepeatable }) => Date.now() - time < (isRepeatable ? 1 : 7) * DAY,
  )

/** A payment stays open whatever else is done about the same: an order that may be paid can be cancelled. */
const keyOf = ({ person, matter, isCostly }: Pick<Entry, 'person' | 'matter' | 'isCostly'>) =>
  [person, matter, isCostly].join()

/** The last try of each matter, until it is clear; of those from before a restart nobody will hear any more. */
const tries = new Map<string, Attempt>()

const find = (matter: string, isCostly: boolean): Entry | undefined => {
  const key = keyOf({ person: String(getUserId()), matter, isCostly })
  const entry = readAll().find((one) => keyOf(one) === key)
  // The last one has had no answer, but the one before has worked.
  const isPaid = entry && entry.state !== 'sent' && tries.get(key)?.isPaidBefore
  return isPaid ? { ...entry, state: 'paid' } : entry
}

/** When somebody wanted to try again who had been told that the first try may have worked. */
const repeated = new Map<string, number>()

/** What stands open about paying: each closes if it is about this matter, and says whether it did. */
const openOffers = new Set<(matter: string) => boolean>()

/** Gives the function that ends it. */
export const closeOncePaid = (close: (matter: string) => boolean) => {
  openOffers.add(close)
  return () => void openOffers.delete(close)
}

/** An earlier payment has worked: nobody is still asked to pay, and whoever was hears why. */
const closeOffers = (matter: string) => {
  const isTold = [...openOffers].filter((close) => close(matter)).length > 0
  if (isTold) showError(PAID_BEFORE)
  return isTold
}

/** `entry` takes the place of what was open under its key. */
const write = (key: string, entry?: Entry) => {
  const all = readAll()
  const others = all.filter((one) => keyOf(one) !== key)
  if (entry || others.length < all.length) storage.set(KEY, entry ? [...others, entry] : others)
  if (!entry || entry.state === 'done' || entry.state === 'paid') tries.delete(key)
}

/** One try, from the moment its request leaves; it stays with the person who began it. */
export class Attempt {
  private readonly isRepeated: boolean
  private readonly key: string
  private readonly before?: Entry
  /** Nobody knows yet what has come of that one. */
  private readonly earlier?: Attempt
  /** The payment of the order that has come of it. */
  private made?: Attempt
  isPreparing = false
  /** The earlier one has been paid while this one was under way. */
  isPaidBefore = false
  /** A later one has been paid while nobody knew what had come of this one. */
  private isPaidAgain = false
  /** It has brought nothing, though a later one may have begun before that was known. */
  private isVain = false

  constructor(
    private readonly matter: Matter,
    private readonly person = String(getUserId()),
  ) {
    const { name, isCostly = false } = matter
    this.key = keyOf({ person, matter: name, isCostly })
    this.before = readAll().find((one) => keyOf(one) === this.key)
    this.isRepeated = repeated.delete(this.key)
    this.earlier = tries.get(this.key)
    tries.set(this.key, this)
    this.become('sent')
  }

  /** Without a state nothing is open any more. A late answer says nothing about the next try. */
  private become(state?: State, time = Date.now()) {
    if (tries.get(this.key) !== this) return
    const { name: matter, guess, isRepeatable, isCostly = false } = this.matter
    const entry = state && {
      person: this.person,
      matter,
      guess,
      isRepeatable,
      isCostly,
      state,
      time,
    }
    write(this.key, entry)
  }

  /** `isSeen`: the person is still where he would see it. */
  succeed(isSeen: boolean) {
    this.tellIfTwice()
    const known = this.matter.record && 'done'
    this.become(isSeen ? known : 'unclear')
  }

  private tellIfTwice() {
    for (let one = this.earlier; one; one = one.earlier) one.isPaidAgain = true
    if ((this.isPaidBefore || this.isPaidAgain) && this.isOfHolder()) showError(PAID_TWICE)
  }

  /** The back end has said why. Whoever has to log in again, or has gone, has heard nothing of the first try. */
  refuse(answer?: unknown) {
    const isHeard = this.isOfHolder() && outcomeOf(answer) !== 'login'
    // Once told, only money is asked about again.
    this.giveWay(isHeard, !isHeard || Boolean(this.matter.isCostly && this.isOpenBefore()))
    if (!isHeard) return
    if (this.isPaidBefore) showError(PAID_BEFORE)
    else if (this.isRepeated && !this.earlier?.isVain) tellOfFirstTry(this.matter)
  }

  /** What goes ahead of the request may take minutes: a film that uploads. */
  async prepare<Value>(work: () => Promise<Value>) {
    this.isPreparing = true
    const value = await work()
    this.isPreparing = false
    this.become('sent')
    return value
  }

  /** Nothing has been sent after all: what was open before still is, and so is the wish to try again all the same. */
  withdraw() {
    if (this.isRepeated) repeated.set(this.key, Date.now())
    if (tries.get(this.key) !== this) return
    write(this.key, this.before)
    tries.delete(this.key)
  }

  /** Nobody knows what has come of it. */
  doubt() {
    this.become('unclear')
  }

  /**
   * No answer came, or none that decides: the record shows what has become of it, or the person hears what may have.
   * `isSeen`: the record stands on the page on top.
   */
  async lose(isSeen: boolean, failure?: unknown) {
    this.doubt()
    if (!this.isOfHolder()) return
    const { isCostly, isOver, confirmSave } = this.matter
    const record = isSeen && this.matter.record
    const isRead = record && (await readAgain(record))
    const reason = untoldReason(failure)
    const tellLoss = (message: string) => (reason && !isCostly ? showError(reason) : showToast(message))
    if (isRead && (!isCostly || isOver?.())) {
      this.become()
      if (confirmSave?.()) showToast(SAVED_AFTER_LOSS, { icon: 'success' })
      else tellLoss(confirmSave ? NOT_SAVED : UPDATED_AFTER_LOSS)
    } else if (!isCostly && (record || reason)) tellLoss('没有收到结果，请稍后再核对')
    else tellOfLoss(this.matter, reason)
  }

  /** The back end has taken the payment. What becomes of the money only the provider knows, who may never tell. */
  handOver(order?: Numeric) {
    const { makes } = this.matter
    this.made = makes && order ? new Attempt({ ...makes(order), isCostly: true }, this.person) : undefined
    this.made?.become('asked')
    this.become('asked')
  }

  /** The provider has the money; the back end may hear of it later. */
  confirm(isSeen = true): boolean {
    const last = tries.get(this.key)
    if (last && last !== this) last.isPaidBefore = true
    this.tellIfTwice()
    const isMadeKnown = this.made?.confirm(isSeen)
    const isKnown = isSeen || (this.isOfHolder() && closeOffers(this.matter.name)) || Boolean(isMadeKnown)
    this.become(this.matter.isOver || !isKnown ? 'paid' : undefined)
    return isKnown
  }

  /** The provider has called it off. */
  end(isSeen = true) {
    this.made?.end(isSeen)
    this.giveWay(isSeen, this.isOpenBefore())
  }

  /** Of money that the provider has, or was asked for, a record may not have heard yet. */
  private isOpenBefore() {
    const isUntold = this.matter.isOver?.() === undefined
    return isUntold || ['asked', 'paid'].includes(this.before?.state ?? '')
  }

  /** It has brought nothing: the try before is what counts again. */
  private giveWay(isHeard: boolean, isOpen: boolean) {
    const { before, earlier, isPaidBefore, matter } = this
    this.isVain = true
    if (isPaidBefore) return this.become(matter.isOver || !isHeard ? 'paid' : undefined)
    if (!before || !this.isRepeated || !isOpen) return this.become()
    this.become(before.state === 'sent' ? 'unclear' : before.state, before.time)
    if (!earlier || tries.get(this.key) !== this) return
    // What is still heard of the money is about that one.
    tries.set(this.key, earlier)
    if (earlier.isVain) earlier.giveWay(isHeard, isOpen)
  }

  /** Nobody else has logged in on the phone since. */
  private isOfHolder() {
    return this.person === String(getUserId())
  }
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
    const key = keyOf({ person, matter, isCostly: true })
    if (!isOver || !readAll().some((one) => keyOf(one) === key && one.time <= askedAt)) return
    write(key)
    if (isPaid && person === String(getUserId())) closeOffers(matter)
  }
}

/** The provider's money is there, and the record still asks for it. */
export const awaitsNotice = ({ name }: Matter) => {
  const payment = find(name, true)
  return payment?.state === 'paid' ? payment.time : undefined
}

/** The last try has had no answer yet, or never will. */
export const isInDoubt = ({ name, isCostly = false }: Matter) =>
  ['sent', 'unclear', 'asked'].includes(find(name, isCostly)?.state ?? '')

/** Whoever is led to what he has bought needn't hear of its payment. */
export const endNews = ({ name }: Matter) => {
  const payment = find(name, true)
  if (payment?.state === 'paid') write(keyOf(payment))
}

const tell = (message: string) => {
  showToast(message)
  return false
}

const readAgain = async (record: Shown, check?: Matter['check']) => {
  const uncover = coverPage('正在核对')
  try {
    await check?.()
    return await isReadNow(record)
  } finally {
    uncover()
  }
}

/** Paid, and no record will show it: to be told is enough. */
const isOnlyNews = ({ state }: Entry, { isOver, isCancelling }: Matter) =>
  state === 'paid' && !isOver && !isCancelling

const questionOf = (entry: Entry, matter: Matter) => {
  const { state, guess } = entry
  const advice = matter.isCancelling ? '取消后可能需要另行申请退款。' : '请先查看，以免重复。'
  if (isOnlyNews(entry, matter)) return `上一次支付已经成功。${advice}`
  if (state === 'paid') return `上一次支付已经成功，可能还没有得到确认。${advice}`
  return `上一次没有收到结果，${guess}。${advice}`
}

/** Whoever goes to see for himself knows then: he is asked again only about money or points. */
const lookAfter = ({ name, look }: Matter) => {
  const entry = find(name, false)
  if (entry && look) write(keyOf(entry))
  look?.()
}

/** Whoever wants to cancel what he may have paid does not want to pay for it once more. */
const wishOf = (entry: Entry, { isCancelling = false }: Matter) =>
  `${isCancelling ? 'cancel ' : ''}${keyOf(entry)}`

/** True when the person wants it all the same. */
const askAbout = async (entry: Entry, matter: Matter) => {
  const { isCancelling, look } = matter
  const content = questionOf(entry, matter)
  const release = closeOncePaid((name) => name === matter.name && withdrawNotices(content))
  const { confirm, isWithdrawn } = await showModal({
    title: '友情提示',
    content,
    confirmText: look ? '去查看' : '知道了',
    cancelText: isCancelling ? '仍要取消' : '再次提交',
    compulsory: true,
  })
  release()
  if (isWithdrawn) return false
  if (isOnlyNews(entry, matter)) write(keyOf(entry))
  else if (!confirm) repeated.set(wishOf(entry, matter), Date.now())
  if (confirm) lookAfter(matter)
  return !confirm
}

/** Nobody is asked once more on the way to what he has just asked for. */
const isWanted = (entry: Entry, matter: Matter) => {
  const wantedAt = repeated.get(wishOf(entry, matter)) ?? 0
  return wantedAt >= entry.time && Date.now() - wantedAt < 60 * SECOND
}

/**
 * Whether a tap on `matter` may be sent after the try of which `entry` tells. If not, the person hears why: the record
 * is read and shown first, and where it can't end a doubt about money, he decides.
 */
const mayFollow = async (entry: Entry, matter: Matter) => {
  const { state, time, isCostly } = entry
  const { record, confirmSave } = matter
  const age = Date.now() - time
  const key = keyOf(entry)
  if (state === 'sent' && (tries.get(key)?.isPreparing || (tries.has(key) && age < LONGEST_ANSWER)))
    return tell(UNDER_WAY)
  if (isWanted(entry, matter)) return true
  // Only what would pay once more, or take it back, has to wait for a payment.
  if (isCostly && !matter.isCostly && !matter.isCancelling) return true
  const isDoubt = state !== 'done' && (isCostly || !record)
  // A form is saved on top of what stands there then.
  if (!isDoubt && (!record || confirmSave || record.askedAt >= time)) return true
  const isRead = record && (await readAgain(record, isDoubt && isCostly ? matter.check : undefined))
  if (isRead && (!isDoubt || matter.isOver?.())) {
    write(key)
    return tell(UPDATED)
  }
  const isConfirming = !isOnlyNews(entry, matter) && (state === 'paid' || (isCostly && matter.isCancelling))
  if (!isDoubt || (isConfirming && record && !isRead)) return tell(NOT_READ)
  if (isConfirming && age < LONGEST_NOTICE) return tell(CONFIRMING)
  return askAbout(entry, matter)
}

/** Asked before anything is sent, and before the person is asked whether he is sure. */
export const mayBegin = async (matter: Matter) => {
  const isStillHe = sameLogin()
  for (const isCostly of [true, false]) {
    const entry = find(matter.name, isCostly)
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
  const entry = find(matter.name, Boolean(matter.isCostly))
  if (!entry || !isInDoubt(matter)) return
  repeated.delete(wishOf(entry, matter))
  tellOfFirstTry(matter)
}

/** After an answer was lost: tells what may have been done, and leads there. */
const tellOfLoss = (matter: Matter, reason: string) =>
  offerLook(
    `${reason ? `${reason}\n` : '暂时没有收到结果，'}${matter.guess}，请先查看再决定是否重试。`,
    matter,
  )

/** After a refusal of what was tried again: it may only mean that the first try has worked. */
export const tellOfFirstTry = (matter: Matter) => offerLook(`上一次没有收到结果，${matter.guess}。`, matter)
