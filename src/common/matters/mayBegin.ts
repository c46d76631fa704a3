import { showToast, withdrawNotices } from '@/platform/dialogs'
import { coverPage } from '@/platform/pages'
import { sameLogin } from '../askLogin'
import { isReadNow } from '../basis'
import { hearArrivals, whenThere } from './arrivals'
import { collect, explain, hearRefusal, LOOK_OUTSIDE, lookAfter, lookOf, withRefusal } from './explanations'
import type { Matter, Shown } from './matter'
import { closeAlike, isAtProvider, isUnderWay, openTry, type Try } from './openTries'
import { closeOncePaid } from './paymentNews'
import { chooseRepeat, hasChosenRepeat } from './repeats'

/** The payment provider tells the back end of the money; by then it should have done so. */
const LONGEST_NOTICE = 300_000

const UNDER_WAY = '上一次提交还在处理，请稍候'
export const CONFIRMING = '支付确认中'
const UPDATED = '已更新，请核对'
const NOT_READ = '暂时连不上服务，请稍后再试'

const tell = (message: string) => {
  showToast(message)
  return false
}

const tellUnread = (matter: Matter) => {
  const refusal = matter.record?.refusal
  if (!refusal) return tell(NOT_READ)
  hearRefusal(matter, refusal)
  return false
}

export const readAgain = (record: Shown) => {
  const uncover = coverPage('正在核对')
  return isReadNow(record).finally(uncover)
}

/** Paid, and no record will show it, at least not soon: it is enough to tell the person. */
const isOnlyNews = ({ state, awaits }: Try, { isOver, isCancelling }: Matter) =>
  state === 'paid' && (!isOver || Boolean(awaits)) && !isCancelling

const questionOf = (first: Try, matter: Matter) => {
  const { state, guess } = first
  const isOutside = matter.isBilledOutside && isAtProvider(first)
  if (isOutside && state === 'paid') return '上一次支付已经成功。请核对，以免重复。'
  if (isOutside) return `上一次没有收到结果，${guess}。${LOOK_OUTSIDE}`
  const advice = matter.isCancelling ? '取消后可能需要另行申请退款。' : '请先查看，以免重复。'
  if (first.awaits) return `上一次支付已经成功，${whenThere(first.awaits)}。${advice}`
  if (isOnlyNews(first, matter)) return `上一次支付已经成功。${advice}`
  if (state === 'paid') return `上一次支付已经成功，可能还没有得到确认。${advice}`
  if (state === 'unseen') return `上一次提交已经成功，这一次还没有提交。${advice}`
  return `上一次没有收到结果，${guess}。${advice}`
}

/** True when the person wants to send it all the same. */
const askAbout = async (first: Try, matter: Matter) => {
  const { isCancelling, record } = matter
  const look = lookOf(matter)
  const question = questionOf(first, matter)
  const content = withRefusal(question, record?.refusal)
  const release = closeOncePaid((isPaid) => isPaid(matter) && withdrawNotices(content))
  const { confirm, isWithdrawn } = await explain(question, record?.refusal, {
    confirmText: look ? '去查看' : '知道了',
    cancelText: isCancelling ? '仍要取消' : '再次提交',
    compulsory: true,
  })
  release()
  if (isWithdrawn) return false
  if (confirm) lookAfter(matter)
  if (isOnlyNews(first, matter)) closeAlike(first)
  else if (!confirm) chooseRepeat(first, matter)
  return !confirm
}

/**
 * Whether `matter` may be sent although the `first` try is still open; if not, the person has been told why. The
 * record is read again and shows what has come of that try. Where it can't say so and money is at stake, the person
 * decides.
 */
const mayFollow = async (first: Try, matter: Matter) => {
  const { state, time, isCostly } = first
  const { record, confirmSave } = matter
  if (isUnderWay(first)) return tell(UNDER_WAY)
  if (hasChosenRepeat(first, matter)) return true
  // A payment in doubt holds back the next one, and cancelling, but no other change.
  if (isCostly && !matter.isCostly && !matter.isCancelling) return true
  const isDoubt = state !== 'done' && (isCostly || !record)
  // A form reads its record by itself before it saves.
  if (!isDoubt && (!record || confirmSave || record.askedAt >= time)) return true
  if (isDoubt && isCostly && matter.check) await collect(matter)
  const isRead = record && (await readAgain(record))
  if (isRead && (!isDoubt || matter.isOver?.())) {
    closeAlike(first)
    return tell(UPDATED)
  }
  // What the balance has paid the back end knows, though it isn't there yet.
  const isKnown = !matter.isOver || (first.awaits && !first.order)
  const isConfirming = matter.isCancelling ? isCostly : state === 'paid' && !isKnown
  if (!isDoubt || (isConfirming && record && !isRead)) return tellUnread(matter)
  if (isConfirming && Date.now() - time < LONGEST_NOTICE) return tell(CONFIRMING)
  return askAbout(first, matter)
}

/** For a tap, before the person is asked whether he is sure. False: he has been told why nothing is sent. */
export const mayBegin = async (matter: Matter) => {
  const isStillHe = sameLogin()
  if (matter.arrival) await hearArrivals(matter)
  for (const isCostly of [true, false]) {
    const first = openTry(matter, isCostly)
    if (first && !(await mayFollow(first, matter))) return false
  }
  // Somebody else may have logged in, who has tapped nothing.
  return isStillHe()
}
