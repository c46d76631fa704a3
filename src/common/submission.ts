import { reactive } from 'vue'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { topPage, type OpenPage } from '@/platform/pages'
import { doubts, lookFirst, sendOnce, tellOfLoss, type Once } from './doubts'
import { isRefusal, tellIfLost } from './lostConnection'
import { pause } from './timing'

export interface Outcome<Value, Found = Value> {
  /** The indicator's text while the answer is on its way; false where the page itself shows that it is. */
  wait?: string | false
  /** The toast of a success. */
  done?: string | ((answer: Value | Found) => string)
  /** Goes on once the toast has been read, if the page is still on top. */
  then?: (answer: Value | Found) => unknown
  /** For what can be done only once: a second try would be refused, or paid again, although the first has worked. */
  ifLost?: Once<Found>
  /** Reads again what was to be changed, whatever has come of it. Never rejects. */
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

  async send<Value, Found = Value>(request: () => Promise<Value>, outcome: Outcome<Value, Found> = {}) {
    if (this.busy) return undefined
    this.busy = true
    const page = topPage()
    try {
      const end = await this.ask(request, outcome, page)
      if (end) await this.goOn(end.answer, outcome, page)
      return end?.answer
    } finally {
      this.busy = false
    }
  }

  /** Gives nothing when there was no answer: the person has been told then. */
  private async ask<Value, Found>(
    request: () => Promise<Value>,
    outcome: Outcome<Value, Found>,
    page?: OpenPage,
  ): Promise<{ answer: Value | Found } | undefined> {
    const { wait = '', ifLost, reread } = outcome
    try {
      const before = ifLost && doubts.has(ifLost.about) ? await lookFirst(ifLost) : { free: true }
      if (before.answer !== undefined) return { answer: before.answer }
      if (!before.free) return undefined
      if (wait !== false) showLoadingIndicator(wait, { mask: true })
      return { answer: await (ifLost ? sendOnce(request, ifLost) : request()) }
    } catch (failure) {
      // What shows may have been the reason of a refusal.
      if (isRefusal(failure)) await reread?.()
      else await this.endLost(failure, outcome, page)
      return undefined
    } finally {
      hideLoadingIndicator()
    }
  }

  private async goOn<Value, Found>(
    answer: Value | Found,
    { done, then, reread }: Outcome<Value, Found>,
    page?: OpenPage,
  ) {
    const message = typeof done === 'function' ? done(answer) : done
    if (message) showToast(message, { icon: 'success' })
    await reread?.()
    if (!then) return
    if (message) await pause(TOAST)
    if (page?.isTop()) await then(answer)
  }

  private async endLost<Value, Found>(
    failure: unknown,
    { ifLost, reread }: Outcome<Value, Found>,
    page?: OpenPage,
  ) {
    // Without an answer to the question it would get none either.
    if (reread && !ifLost?.check) {
      showLoadingIndicator('正在核对', { mask: true })
      await reread()
      hideLoadingIndicator()
    }
    if (ifLost?.check || ifLost?.mayRepeat) showToast('没有收到结果，请再试一次确认')
    else if (ifLost && page?.isTop()) tellOfLoss(ifLost)
    else if (reread) showToast('没有收到结果，请核对后再操作')
    else tellIfLost(failure)
  }
}

export const submission = () => reactive(new Submission())
