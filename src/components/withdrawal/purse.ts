import { reactive } from 'vue'
import type { AskingBasis } from '@/common/basis'
import { mayBegin, type Matter } from '@/common/matters'
import { pagedList } from '@/common/pagedList'
import type { PageOf } from '@/common/records'
import type { Answer } from '@/common/requests'
import { samePages } from '@/common/samePages'
import { submission, type Outcome } from '@/common/submission'
import { pause } from '@/common/timing'
import { showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'

const TOAST = 2000

/**
 * For withdrawals that somebody looks at before they are paid out. Empties the amount in `form`: whoever taps once more, to
 * be sure, would withdraw the same again.
 */
export const tellAccepted = (form: { value: string }, { data }: Answer) => {
  form.value = ''
  showToast((typeof data === 'string' && data) || '确认成功，请等待审核~', { duration: TOAST })
  return pause(TOAST)
}

interface Withdrawal extends Pick<Outcome<Answer>, 'question' | 'wait'> {
  /** The terms that the person sees and the request doesn't name: the fee. */
  facts?: AskingBasis['facts']
  /** Asked once the amounts have been read again. */
  lastQuestion?: AskingBasis['question']
  /** Tells of the success; the new amounts are asked for once it has ended. */
  done: (answer: Answer) => unknown
}

/**
 * Money that can be withdrawn: its amounts come in one answer, with the list of its movements if there is one. Nobody
 * withdraws twice over a bad line, on whichever page he tries again.
 */
export class Purse<Reply, Row> {
  reply: Reply | null = null
  list = pagedList<Row>()
  private sending = submission()
  private name = ''

  constructor(private rowsOf: (reply: Reply) => PageOf<Row> | null | undefined) {}

  get busy() {
    return this.sending.busy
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

  /** Whose money it is ("balance of merchant 5"), and where the amounts and the rows come from. */
  use(name: string, load: (page: number) => Promise<Reply>) {
    this.name = name
    this.list.use(this.reading(load), ({ reply }) => (this.reply = reply))
  }

  /** Another choice of rows. */
  open(load: (page: number) => Promise<Reply>) {
    return this.list.open(this.reading(load), ({ reply }) => (this.reply = reply))
  }

  /** People keep their place among the rows. */
  refresh(isQuiet?: boolean) {
    return this.list.reload(isQuiet)
  }

  /** Asked before a person is shown what he is to confirm. */
  isReady() {
    return !this.busy && mayBegin(this.matter)
  }

  withdraw(
    request: () => Promise<Answer>,
    { question, wait = '加载中...', done, facts, lastQuestion }: Withdrawal,
  ) {
    const page = topPage()
    const then = async (answer: Answer) => {
      await done(answer)
      if (!page?.closed) await this.refresh()
    }
    const basis = facts && { record: this.list, facts, question: lastQuestion }
    return this.sending.send(request, { question, wait, then, basis, matter: this.matter })
  }

  private get matter(): Matter {
    return { name: this.name, guess: '可能已经提现成功', record: this.list, isCostly: true }
  }

  private reading(load: (page: number) => Promise<Reply>) {
    return samePages(async (page) => {
      const reply = await load(page)
      return { data: [], last_page: page, ...this.rowsOf(reply), reply }
    })
  }
}

export const purse = <Reply, Row = never>(
  rowsOf: (reply: Reply) => PageOf<Row> | null | undefined = () => undefined,
) => reactive(new Purse(rowsOf)) as Purse<Reply, Row>
