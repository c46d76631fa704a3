import { reactive } from 'vue'
import { isRefusal, tellIfLost } from '@/common/lostConnection'
import { isSame } from '@/common/values'
import { fetchBargain, helpBargain, type Bargain, type BargainKeys } from '../api'

/** The bargain on the page, and a friend's cut at it. */
export class BargainRecord {
  value: Bargain | null = null
  loading = false
  failed = false
  /** No cut goes out before the bargain has come anew: one was sent, or refused. */
  disabled = false
  /** What the shown one was asked for with: a visit may have stored another since. */
  private shown: BargainKeys = {}
  private asked = 0
  private latest = 0
  /** Answers from this question on know of the last cut. */
  private knowing = 0

  constructor(private keys: () => BargainKeys) {}

  async refresh() {
    this.loading = true
    this.failed = false
    await this.ask().catch((failure) => {
      this.failed = true
      if (this.value) tellIfLost(failure)
    })
    this.loading = false
  }

  /** Cuts once. When its answer gets lost, another tap is free to find out what has become of it. */
  async cut() {
    this.disabled = true
    this.knowing = Infinity
    try {
      return await helpBargain(this.shown)
    } catch (failure) {
      this.disabled = isRefusal(failure)
      throw failure
    } finally {
      this.knowing = this.asked + 1
    }
  }

  /** Whether the user has cut it, as the back end says now. */
  async isHelped() {
    await this.ask()
    return isSame(this.value?.is_help, 1)
  }

  private async ask() {
    const question = ++this.asked
    const keys = this.keys()
    const value = await fetchBargain(keys)
    if (question < this.latest) return
    this.latest = question
    this.shown = keys
    this.value = value
    if (question >= this.knowing) this.disabled = false
  }
}

export const bargainRecord = (keys: () => BargainKeys) => reactive(new BargainRecord(keys)) as BargainRecord
