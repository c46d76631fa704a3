import { reactive } from 'vue'
import { isRefusal } from '@/common/lostConnection'
import { showError } from '@/common/messages'
import { pagedList } from '@/common/pagedList'
import type { PageOf } from '@/common/records'
import type { Answer } from '@/common/requests'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'

const NO_ANSWER = '没有收到提现结果，请先核对余额和提现记录，以免重复提现。'

interface Withdrawal {
  wait?: string
  /** Tells of the success; the new amounts are asked for once it has ended. */
  done: (answer: Answer) => unknown
}

/**
 * Money that can be withdrawn: its amounts come in one answer with the list of its movements. After a withdrawal, also
 * one whose answer got lost, there is no other before the new amounts have been seen.
 */
export class Purse<Reply, Row> {
  reply: Reply | null = null
  list = pagedList<Row>()
  /** The amounts may be from before a withdrawal. */
  isOutdated = false
  private isSending = false

  constructor(private rowsOf: (reply: Reply) => PageOf<Row> | null | undefined) {}

  get busy() {
    return this.isSending || (this.isOutdated && this.list.loading)
  }

  /** Where the amounts and the rows come from. */
  use(load: (page: number) => Promise<Reply>) {
    this.list.use(this.reading(load), (answer) => this.take(answer))
  }

  /** Another choice of rows. */
  open(load: (page: number) => Promise<Reply>) {
    return this.list.open(this.reading(load), (answer) => this.take(answer))
  }

  async withdraw(request: () => Promise<Answer>, { wait = '加载中...', done }: Withdrawal) {
    if (this.busy) return
    this.isSending = true
    showLoadingIndicator(wait, { mask: true })
    try {
      const answer = await request()
      hideLoadingIndicator()
      await done(answer)
    } catch (failure) {
      hideLoadingIndicator()
      if (isRefusal(failure)) return
      showError(NO_ANSWER)
    } finally {
      this.isSending = false
    }
    this.isOutdated = true
    await this.list.refresh()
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

export const purse = <Reply, Row>(rowsOf: (reply: Reply) => PageOf<Row> | null | undefined) =>
  reactive(new Purse(rowsOf)) as Purse<Reply, Row>
