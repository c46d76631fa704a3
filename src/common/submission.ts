import { reactive } from 'vue'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { doubts, lookFirst, offerLook, type Once } from './doubts'
import { isRefusal, tellIfLost } from './lostConnection'

interface Outcome<Value> {
  /** The indicator's text while the answer is on its way. */
  wait?: string
  /** The toast of a success. */
  done?: string
  /** Goes on once the toast has been read, if the page is still on top. */
  then?: (answer: Value) => void
  /** For what can be done only once: a second try would be refused, or paid again, although the first has worked. */
  ifLost?: Once<Value>
  /** After a lost answer: reads again what the request may have changed. */
  reread?: () => unknown
}

const TOAST = 1500

/**
 * A tap that sends something, once: further taps wait until its request has ended and the way on is taken.
 *
 *     data: () => ({ saving: submission() }),
 *     save() { return this.saving.send(() => saveName(this.name), { done: '保存成功', then: () => this.$page.back() }) }
 *
 *     <button :disabled="saving.busy" @click="save">
 *
 * Refusals are told by the request layer and a lost connection here. Gives the answer, or nothing if there was none.
 */
export class Submission {
  busy = false

  async send<Value>(request: () => Promise<Value>, outcome: Outcome<Value> = {}) {
    if (this.busy) return undefined
    this.busy = true
    const page = topPage()
    const { wait = '', done, then, ifLost } = outcome
    try {
      const before = ifLost ? await lookFirst(ifLost) : { free: true }
      if (!before.free && before.answer === undefined) return undefined
      showLoadingIndicator(wait, { mask: true })
      const answer = before.answer ?? (await request())
      if (ifLost) doubts.end(ifLost.about)
      hideLoadingIndicator()
      if (done) showToast(done, { icon: 'success' })
      if (then) {
        if (done) await new Promise((resolve) => setTimeout(resolve, TOAST))
        if (page?.isTop()) then(answer)
      }
      return answer
    } catch (failure) {
      hideLoadingIndicator()
      this.fail(failure, outcome, Boolean(page?.isTop()))
      return undefined
    } finally {
      this.busy = false
    }
  }

  private fail<Value>(failure: unknown, { ifLost, reread }: Outcome<Value>, isSeen: boolean) {
    if (isRefusal(failure)) {
      if (ifLost) doubts.end(ifLost.about)
      return
    }
    if (ifLost) doubts.note(ifLost.about)
    if (ifLost?.check || reread) showToast('没有收到结果，请核对后再操作')
    else if (ifLost && isSeen) offerLook(ifLost)
    else tellIfLost(failure)
    reread?.()
  }
}

export const submission = () => reactive(new Submission())
