import { reactive } from 'vue'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { tellIfLost } from './lostConnection'

interface Outcome<Value> {
  /** The indicator's text while the answer is on its way. */
  wait?: string
  /** The toast of a success. */
  done?: string
  /** Goes on once the toast has been read, if the page is still on top. */
  then?: (answer: Value) => void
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

  async send<Value>(request: () => Promise<Value>, { wait = '', done, then }: Outcome<Value> = {}) {
    if (this.busy) return undefined
    this.busy = true
    const page = topPage()
    showLoadingIndicator(wait, { mask: true })
    try {
      const answer = await request()
      hideLoadingIndicator()
      if (done) showToast(done, { icon: 'success' })
      if (then) {
        if (done) await new Promise((resolve) => setTimeout(resolve, TOAST))
        if (page?.isTop()) then(answer)
      }
      return answer
    } catch (failure) {
      hideLoadingIndicator()
      tellIfLost(failure)
      return undefined
    } finally {
      this.busy = false
    }
  }
}

export const submission = () => reactive(new Submission())
