import { reactive } from 'vue'
import { hideLoadingIndicator, showLoadingIndicator, showModal, showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { isRefusal, tellIfLost } from './lostConnection'

interface Outcome<Value> {
  /** The indicator's text while the answer is on its way. */
  wait?: string
  /** The toast of a success. */
  done?: string
  /** Goes on once the toast has been read, if the page is still on top. */
  then?: (answer: Value) => void
  /** For what can be done only once: a second try would be refused although the first has worked. */
  ifLost?: LookFirst
}

interface LookFirst {
  /** What may have been done: "卡片可能已经添加成功". */
  guess: string
  /** Leads to where it would stand. */
  look: () => void
}

const TOAST = 1500

const offerLook = async ({ guess, look }: LookFirst) => {
  const content = `暂时没有收到结果，${guess}，请先查看再决定是否重试。`
  const { confirm } = await showModal({ title: '友情提示', content, confirmText: '去查看' })
  if (confirm) look()
}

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

  async send<Value>(request: () => Promise<Value>, { wait = '', done, then, ifLost }: Outcome<Value> = {}) {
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
      if (ifLost && page?.isTop() && !isRefusal(failure)) offerLook(ifLost)
      else tellIfLost(failure)
      return undefined
    } finally {
      this.busy = false
    }
  }
}

export const submission = () => reactive(new Submission())
