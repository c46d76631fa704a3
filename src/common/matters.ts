import { hideLoadingIndicator, showLoadingIndicator, showModal, showToast } from '@/platform/dialogs'
import { getUserId } from './login'
import { keyOf, openMatters, type OpenMatter, type State } from './openMatters'
import { isRecord } from './values'

/** What shows how something stands. */
export interface Shown {
  /** When its content was asked for. */
  readonly askedAt: number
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
  /** As the record stands, the tapped button is gone for good; nothing where it has holes. */
  isOver?: () => boolean | undefined
  /** Money or points: nobody gives them twice without being asked. */
  isCostly?: boolean
  /** It would take back what is being paid for, and waits until that is clear. */
  isCancelling?: boolean
  /** Leads to where it would stand. */
  look?: () => unknown
}

const SECOND = 1000
/** No answer takes longer. */
const LONGEST_ANSWER = 60 * SECOND
/** The back end should have heard from the provider by then. */
const LONGEST_NOTICE = 300 * SECOND

const UNDER_WAY = '上一次提交还在处理，请稍候'
export const CONFIRMING = '支付确认中'
const UPDATED = '已更新，请核对'
const UPDATED_AFTER_LOSS = '没有收到结果，页面已更新，请核对'
const NOT_READ = '暂时连不上服务，请稍后再试'

/** The last try of each matter, until it is clear; of those from before a restart nobody will hear any more. */
const tries = new Map<string, Attempt>()
/** When somebody wanted to try again who had been told that the first try may have worked. */
const repeated = new Map<string, number>()

/** One try, from the moment its request leaves; it stays with the person who began it. */
export class Attempt {
  readonly isRepeated: boolean
  private readonly key: string

  constructor(
    readonly matter: Matter,
    readonly person = String(getUserId()),
  ) {
    const { name, isCostly = false } = matter
    this.key = keyOf({ person, matter: name, isCostly })
    this.isRepeated = repeated.delete(this.key)
    tries.set(this.key, this)
    this.become('sent')
  }

  become(state: State) {
    if (!this.isLast()) return
    const { name: matter, guess, isCostly = false } = this.matter
    openMatters.put({ person: this.person, matter, state, time: Date.now(), guess, isCostly })
    if (state === 'done' || state === 'paid') tries.delete(this.key)
  }

  /** Nothing is open any more. */
  end() {
    if (!this.isLast()) return
    openMatters.remove(this.key)
    tries.delete(this.key)
  }

  /** `isSeen`: the person is still where he would see it. */
  succeed(isSeen: boolean) {
    if (this.matter.record) this.become('done')
    else if (isSeen) this.end()
    else this.become('unclear')
  }

  /** The back end has said why. Whoever has to log in again, or has gone, has heard nothing of the first try. */
  refuse(answer?: unknown) {
    const isHeard = this.isOfHolder() && !(isRecord(answer) && answer.code === -1)
    if (this.isRepeated && !isHeard) return this.become('unclear')
    this.end()
    if (this.isRepeated) tellOfFirstTry(this.matter)
  }

  /**
   * No answer came: the record shows what has become of it, or the person hears what may have. `isSeen`: the record
   * stands on the page on top.
   */
  async lose(isSeen: boolean) {
    this.become('unclear')
    if (!this.isOfHolder()) return
    const { isCostly, isOver } = this.matter
    const record = isSeen && this.matter.record
    const isRead = record && (await readAgain(record))
    if (isRead && (!isCostly || isOver?.())) {
      this.end()
      showToast(UPDATED_AFTER_LOSS)
    } else if (record && !isCostly) showToast('没有收到结果，请稍后再核对')
    else tellOfLoss(this.matter)
  }

  /** Nobody else has logged in on the phone since. */
  private isOfHolder() {
    return this.person === String(getUserId())
  }

  /** A late answer says nothing about the next try. */
  private isLast() {
    return tries.get(this.key) === this
  }
}

const find = (matter: string, isCostly: boolean) =>
  openMatters.find(keyOf({ person: String(getUserId()), matter, isCostly }))

/** The provider's money is there, and the record still asks for it. */
export const awaitsNotice = ({ name }: Matter) => {
  const payment = find(name, true)
  return payment?.state === 'paid' ? payment.time : undefined
}

/** The last try has had no answer yet, or never will. */
export const isInDoubt = ({ name, isCostly = false }: Matter) =>
  ['sent', 'unclear'].includes(find(name, isCostly)?.state ?? '')

const tell = (message: string) => {
  showToast(message)
  return false
}

/** True when what stands there now was asked for now. */
export const readAgain = async (record: Shown) => {
  const now = Date.now()
  showLoadingIndicator('正在核对', { mask: true })
  await record.refresh(true)
  hideLoadingIndicator()
  return record.askedAt >= now
}

const questionOf = ({ state, guess }: OpenMatter, { isCancelling }: Matter) => {
  const advice = isCancelling ? '取消后可能需要另行申请退款。' : '请先查看，以免重复。'
  if (state === 'paid') return `上一次支付已经成功，只是还没有得到确认。${advice}`
  return `上一次没有收到结果，${guess}。${advice}`
}

/** Whoever wants to cancel what he may have paid does not want to pay for it once more. */
const wishOf = (entry: OpenMatter, { isCancelling = false }: Matter) =>
  `${isCancelling ? 'cancel ' : ''}${keyOf(entry)}`

/** True when the person wants it all the same. */
const askAbout = async (entry: OpenMatter, matter: Matter) => {
  const { isCancelling, look } = matter
  const { confirm } = await showModal({
    title: '友情提示',
    content: questionOf(entry, matter),
    confirmText: look ? '去查看' : '知道了',
    cancelText: isCancelling ? '仍要取消' : '再次提交',
    compulsory: true,
  })
  if (confirm) look?.()
  else repeated.set(wishOf(entry, matter), Date.now())
  return !confirm
}

/** Nobody is asked once more on the way to what he has just asked for. */
const isWanted = (entry: OpenMatter, matter: Matter) => {
  const wantedAt = repeated.get(wishOf(entry, matter)) ?? 0
  return wantedAt >= entry.time && Date.now() - wantedAt < 60 * SECOND
}

/**
 * Whether a tap on `matter` may be sent after the try of which `entry` tells. If not, the person hears why: the record
 * is read and shown first, and where it can't end a doubt about money, he decides.
 */
const mayFollow = async (entry: OpenMatter, matter: Matter) => {
  const { state, time, isCostly } = entry
  const { record } = matter
  const age = Date.now() - time
  const key = keyOf(entry)
  if (state === 'sent' && tries.has(key) && age < LONGEST_ANSWER) return tell(UNDER_WAY)
  if (isWanted(entry, matter)) return true
  // Only what would pay once more, or take it back, has to wait for a payment.
  if (isCostly && !matter.isCostly && !matter.isCancelling) return true
  const isDoubt = state !== 'done' && (isCostly || !record)
  if (!isDoubt && (!record || record.askedAt >= time)) return true
  const isRead = record && (await readAgain(record))
  if (isRead && (!isDoubt || matter.isOver?.())) {
    openMatters.remove(key)
    return tell(UPDATED)
  }
  if (!isDoubt) return tell(NOT_READ)
  const isConfirming = state === 'paid' || (isCostly && matter.isCancelling)
  if (isConfirming && age < LONGEST_NOTICE) return tell(CONFIRMING)
  return askAbout(entry, matter)
}

/** Asked before anything is sent, and before the person is asked whether he is sure. */
export const mayBegin = async (matter: Matter) => {
  for (const isCostly of [true, false]) {
    const entry = find(matter.name, isCostly)
    if (entry && !(await mayFollow(entry, matter))) return false
  }
  return true
}

const offerLook = async (content: string, look?: () => unknown) => {
  const { confirm } = await showModal({
    title: '友情提示',
    content,
    showCancel: Boolean(look),
    confirmText: look ? '去查看' : '知道了',
  })
  if (confirm) look?.()
}

/** After an answer was lost: tells what may have been done, and leads there. */
export const tellOfLoss = ({ guess, look }: Matter) =>
  offerLook(`暂时没有收到结果，${guess}，请先查看再决定是否重试。`, look)

/** After a refusal of what was tried again: it may only mean that the first try has worked. */
export const tellOfFirstTry = ({ guess, look }: Matter) => offerLook(`上一次没有收到结果，${guess}。`, look)
