import { reactive } from 'vue'
import { isRefusal } from '@/common/lostConnection'
import { showError } from '@/common/messages'
import { pagedList } from '@/common/pagedList'
import type { PageOf } from '@/common/records'
import type { Answer } from '@/common/requests'
import { pause } from '@/common/timing'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'

const NO_ANSWER = '没有收到提现结果，请先核对余额和提现记录，以免重复提现。'
const TOAST = 2000

/** For withdrawals that somebody looks at before they are paid out. */
export const tellAccepted = ({ data }: Answer) => {
  showToast(String(data || '确认成功，请等待审核~'), { duration: TOAST })
  return pause(TOAST)
}

interface Withdrawal {
  wait?: string
  /** Tells of the success; the new amounts are asked for once it has ended. */
  done: (answer: Answer) => unknown
}

/**
 * Money that can be withdrawn: its amounts come in one answer, with the list of its movements if there is one. After a
 * withdrawal, also one whose answer got lost, there is no other before the new amounts have been seen.
 */
export class Purse<Reply, Row> {
  reply: Reply | null = null
  list = pagedList<Row>()
  /** The amounts may be from before a withdrawal. */
  isOutdated = false
  /** Nobody knows what has become of the last withdrawal. */
  private isInDoubt = false
  private isSending = false

  constructor(private rowsOf: (reply: Reply) => PageOf<Row> | null | undefined) {}

  get busy() {
    return this.isSending || (this.isOutdated && this.list.loading)
  }

  /** For `RecordState`. */
  get value() {
    return this.reply
  }

  get loading() {
    return this.list.loading
  }

  get failed() {
    return this.list.failed
  }

  /** Where the amounts and the rows come from. */
  use(load: (page: number) => Promise<Reply>) {
    this.list.use(this.reading(load), (answer) => this.take(answer))
  }

  /** Another choice of rows. */
  open(load: (page: number) => Promise<Reply>) {
    return this.list.open(this.reading(load), (answer) => this.take(answer))
  }

  refresh() {
    return this.list.refresh()
  }

  /**
   * Asked before a withdrawal. When the last one had no answer, or the amounts are old, this tap only brings the new
   * ones: they may change the person's mind.
   */
  async isReady() {
    if (this.busy) return false
    if (!this.isOutdated && !this.isInDoubt) return true
    this.isSending = true
    this.isOutdated = true
    await this.refresh()
    if (this.isOutdated) showToast('没有读到最新金额，请稍后再试')
    else {
      this.isInDoubt = false
      showToast('可提现金额已更新，请核对后再提现', { duration: TOAST })
      await pause(TOAST)
    }
    this.isSending = false
    return false
  }

  async withdraw(request: () => Promise<Answer>, { wait = '加载中...', done }: Withdrawal) {
    if (this.busy) return
    this.isSending = true
    const page = topPage()
    showLoadingIndicator(wait, { mask: true })
    try {
      const answer = await request()
      hideLoadingIndicator()
      await done(answer)
    } catch (failure) {
      hideLoadingIndicator()
      if (isRefusal(failure)) return
      this.isInDoubt = true
      showError(NO_ANSWER)
    } finally {
      this.isSending = false
    }
    this.isOutdated = true
    if (!page?.closed) await this.refresh()
  }

  private reading(load: (page: number) => Promise<Reply>) {
    return async (page: number) => {
      const reply = await load(page)
      return { data: [], last_page: page, ...this.rowsOf(reply), reply }
    }
  }

  private take({ reply }: { reply: Reply }) {
    this.reply = reply
    this.isOutdated = false
  }
}

export const purse = <Reply, Row = never>(
  rowsOf: (reply: Reply) => PageOf<Row> | null | undefined = () => undefined,
) => reactive(new Purse(rowsOf)) as Purse<Reply, Row>
