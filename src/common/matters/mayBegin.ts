import { showToast, withdrawNotices } from '@/platform/dialogs'
import { coverPage } from '@/platform/pages'
import { sameLogin } from '../askLogin'
import { isReadNow } from '../basis'
import { explain, hearRefusal, lookAfter, withRefusal } from './explanations'
import type { Matter, Shown } from './matter'
import { closeAlike, isUnderWay, standingTry, type Try } from './openTries'
import { closeOncePaid } from './paymentNews'
import { wantRepeat, wantsRepeat } from './repeats'

/** The back end should have heard from the provider by then. */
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

/** True when the person wants it all the same. */
const askAbout = async (entry: Try, matter: Matter) => {
  const { isCancelling, look, record } = matter
  const question = questionOf(entry, matter)
  const content = withRefusal(question, record?.refusal)
  const release = closeOncePaid((isPaid) => isPaid(matter) && withdrawNotices(content))
  const { confirm, isWithdrawn } = await explain(question, record?.refusal, {
    confirmText: look ? '去查看' : '知道了',
    cancelText: isCancelling ? '仍要取消' : '再次提交',
    compulsory: true,
  })
  release()
  if (isWithdrawn) return false
  if (isOnlyNews(entry, matter)) closeAlike(entry)
  else if (!confirm) wantRepeat(entry, matter)
  if (confirm) lookAfter(matter)
  return !confirm
}

/**
 * Whether a tap on `matter` may be sent after the try of which `entry` tells. If not, the person hears why: the record
 * is read and shown first, and where it can't end a doubt about money, he decides.
 */
const mayFollow = async (entry: Try, matter: Matter) => {
  const { state, time, isCostly } = entry
  const { record, confirmSave } = matter
  if (isUnderWay(entry)) return tell(UNDER_WAY)
  if (wantsRepeat(entry, matter)) return true
  // Only what would pay once more, or take it back, has to wait for a payment.
  if (isCostly && !matter.isCostly && !matter.isCancelling) return true
  const isDoubt = state !== 'done' && (isCostly || !record)
  // A form is saved on top of what stands there then.
  if (!isDoubt && (!record || confirmSave || record.askedAt >= time)) return true
  const isRead = record && (await readAgain(record, isDoubt && isCostly ? matter.check : undefined))
  if (isRead && (!isDoubt || matter.isOver?.())) {
    closeAlike(entry)
    return tell(UPDATED)
  }
  const isConfirming = !isOnlyNews(entry, matter) && (state === 'paid' || (isCostly && matter.isCancelling))
  if (!isDoubt || (isConfirming && record && !isRead)) return tellUnread(matter)
  if (isConfirming && Date.now() - time < LONGEST_NOTICE) return tell(CONFIRMING)
  return askAbout(entry, matter)
}

/** Asked before anything is sent, and before the person is asked whether he is sure. */
export const mayBegin = async (matter: Matter) => {
  const isStillHe = sameLogin()
  for (const isCostly of [true, false]) {
    const entry = standingTry(matter, isCostly)
    if (entry && !(await mayFollow(entry, matter))) return false
  }
  // Whoever has logged in meanwhile has tapped nothing.
  return isStillHe()
}
