import { reactive } from 'vue'
import { Arrivals } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import { fetchEntry, type Entry } from './api'

/** What goes with a like: joining, sharing the own entry, or looking at it. */
export type Companion = 'join' | 'share' | 'look'

/**
 * Who has joined which contest while the operator looks at his entry first: nobody can like it yet. The back end shows
 * nothing of it when the page is opened anew.
 */
const awaited = reactive(new Set<string>())

const hasJoined = (entry: Entry | null) => Boolean(entry?.user_data?.nickName)

/** The entry that the page shows, and that of whoever looks at it. */
export class Entries {
  praise_id = ''
  /** Whose entry the page is about. */
  referee_id: Numeric = ''
  /** Who looks at it; empty for a visitor. */
  viewer: Numeric = ''
  main: Entry | null = null
  /** Whose entry shows: another may be on its way. */
  shownId: Numeric = ''
  self: Entry | null = null
  /** The entry that was asked for does not exist, and the viewer's own has taken its place. */
  showShare = false
  /** Both have been asked for: what is still missing does not exist, or nobody could tell. */
  isAsked = false
  /** When both of these were asked for. */
  askedAt = 0
  private mainAnswers = new Arrivals()
  private selfAnswers = new Arrivals()

  private get ownKey() {
    return `${this.viewer} ${this.praise_id}`
  }

  get isAwaited() {
    return awaited.has(this.ownKey)
  }

  get isThere() {
    return hasJoined(this.main)
  }

  get companion(): Companion | undefined {
    const isOwn = this.isThere && isSame(this.shownId, this.viewer)
    if (isOwn || (this.showShare && hasJoined(this.self))) return 'share'
    if (hasJoined(this.self)) return 'look'
    return this.isAsked ? 'join' : undefined
  }

  async refresh() {
    const askedAt = Date.now()
    const areRead = await Promise.all([this.loadMain(), this.loadSelf()])
    if (areRead.every(Boolean)) this.askedAt = askedAt
    this.replaceMissing()
  }

  /** An answer for somebody whom the page is no longer about is dropped. */
  async loadMain() {
    const entrant = this.referee_id
    const isNewer = this.mainAnswers.next()
    const entry = await fetchEntry(this.praise_id, entrant).catch(() => null)
    if (!entry || entrant !== this.referee_id || !isNewer()) return false
    this.main = entry
    this.shownId = entrant
    return true
  }

  private async loadSelf() {
    const isNewer = this.selfAnswers.next()
    const entry = await fetchEntry(this.praise_id, this.viewer).catch(() => null)
    if (!entry || !isNewer()) return false
    this.self = entry
    if (hasJoined(entry)) awaited.delete(this.ownKey)
    return true
  }

  /** Only once it is known that the entry asked for is not there. */
  private replaceMissing() {
    this.isAsked = true
    const isKnown = this.main && isSame(this.shownId, this.referee_id)
    if (!this.referee_id || !isKnown || this.isThere || !hasJoined(this.self)) return
    this.main = this.self
    this.referee_id = this.viewer
    this.shownId = this.viewer
    this.showShare = true
  }

  /** The viewer has just joined. A friend's entry makes room only for one that is there. */
  async turnToNew() {
    const isKnown = await this.loadSelf()
    if (isKnown && !hasJoined(this.self)) awaited.add(this.ownKey)
    if (!this.isAwaited || !this.isThere) this.referee_id = this.viewer
  }

  /** From now on the page shows the viewer's own entry. */
  turnToOwn() {
    if (!this.viewer) return
    this.referee_id = this.viewer
    return this.loadMain()
  }
}

export const entries = () => reactive(new Entries()) as Entries
