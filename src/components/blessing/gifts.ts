import { reactive } from 'vue'
import { app } from '@/common/app'
import { outcomeOf } from '@/common/lostConnection'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { submission } from '@/common/submission'
import { isSame } from '@/common/values'
import { showModal } from '@/platform/dialogs'
import { topPage, type OpenPage } from '@/platform/pages'
import type { ShareResult } from '@/platform/share'
import { logGift, takeGift, type Gift } from './api'

const NOTHING_TO_TAKE = 1

/** Links of one kind that friends have not used yet, as of when the person could give away so many cards of it. */
interface OnTheWay {
  links: number
  spare: number
}

/** Cards on their way to friends and from them. */
export class Gifts {
  /** For the card that the person is looking at; nothing until the back end has made it. */
  link: Gift | null = null
  /** The back end is making it. */
  private asked: { font_index: Numeric; link: Promise<Gift> } | null = null
  private giving = submission()
  private sent: Record<string, OnTheWay> = {}
  private newest = new Newest()
  private isTaking = false
  /** The person has read why the card can't be taken. */
  private isRefused = false
  private hasAsked = false

  /** Another card is looked at, or none: a link that is still on its way belongs to the one before. */
  forget() {
    this.newest.drop()
    this.link = null
    this.asked = null
  }

  prepare(blessing: Numeric, font_index: Numeric) {
    this.forget()
    const isNewest = this.newest.next()
    // Whoever only looks at a card isn't told that it can't be given away.
    const isSilent = () => !this.giving.busy
    const fetch = async () => {
      try {
        // As text: a link leaves out the number 0, which is a card like any other.
        const link = { font_index: String(font_index), log_id: await logGift(blessing, font_index, isSilent) }
        if (isNewest()) this.link = link
        return link
      } finally {
        if (isNewest()) this.asked = null
      }
    }
    const link = fetch()
    this.asked = { font_index, link }
    return link
  }

  /**
   * Sends the card to a friend; the person can give away so many of its kind (`spare`). The next friend gets a link of
   * his own, unless this one went to nobody.
   */
  async give(
    blessing: Numeric,
    font_index: Numeric,
    spare: number,
    share: (gift: Gift) => Promise<ShareResult>,
  ) {
    const links = this.linksOnTheWay(font_index, spare)
    if (links && links >= spare && !(await this.isSentAgain())) return
    const gift = await this.linkOf(blessing, font_index)
    if (!gift?.log_id) return
    this.forget()
    const isNewest = this.newest.next()
    const result = await share(gift)
    const isUnsent = result === 'cancelled' || result === 'failed'
    if (!isUnsent) this.sent[font_index] = { links: links + 1, spare }
    else if (isNewest()) this.link = gift
  }

  private linksOnTheWay(font_index: Numeric, spare: number) {
    const before = this.sent[font_index] ?? { links: 0, spare }
    return Math.max(0, before.links - Math.max(0, before.spare - spare))
  }

  private async isSentAgain() {
    const { confirm } = await showModal({
      title: '友情提示',
      content: '这张福卡已经发给好友，对方还没有领取。再发一次，只有先打开的好友能领到。',
      confirmText: '再发一次',
    })
    return confirm
  }

  async linkOf(blessing: Numeric, font_index: Numeric) {
    if (isSame(this.link?.font_index, font_index)) return this.link
    return this.giving.send(() =>
      this.asked && isSame(this.asked.font_index, font_index)
        ? this.asked.link
        : this.prepare(blessing, font_index),
    )
  }

  /** Takes the card that a friend has sent; `reload` shows it. Pages try at every show, and tell a refusal once. */
  async take(blessing: Numeric, gift: Gift, reload: () => Promise<void>) {
    if (this.isTaking) return
    this.isTaking = true
    try {
      await this.tryToTake(blessing, gift, reload)
    } finally {
      this.isTaking = false
    }
  }

  private async tryToTake(
    blessing: Numeric,
    gift: Gift,
    reload: () => Promise<void>,
    isRepeated = false,
  ): Promise<void> {
    const page = topPage()
    const isSilent = () => this.isRefused && !isRepeated
    try {
      const isNew = (await takeGift(blessing, gift, isSilent)) !== NOTHING_TO_TAKE
      // Whoever uses this phone next isn't offered a card that has been taken.
      if (isNew) page?.forget('log_id')
      if (isNew || isRepeated) await reload()
      if (isNew) app.showSuccess('领取成功')
    } catch (failure) {
      const outcome = outcomeOf(failure)
      this.isRefused ||= outcome === 'refused'
      if (outcome === 'refused' || !page?.isTop()) return
      if (outcome === 'login') return this.askWho(page)
      const { confirm } = await showModal({
        title: '友情提示',
        content: '没有收到结果，好友送您的福卡可能还没有领到。',
        confirmText: '再领一次',
        cancelText: '稍后',
      })
      if (confirm) await this.tryToTake(blessing, gift, reload, true)
    }
  }

  /** A visitor may look at the page first. */
  private async askWho(page: OpenPage) {
    if (this.hasAsked) return
    this.hasAsked = true
    const { confirm } = await showModal({
      title: '友情提示',
      content: '好友送您一张福卡，登录后即可领取。',
      confirmText: '去登录',
      cancelText: '先看看',
    })
    if (confirm && page.isTop()) app.doLogin()
  }
}

export const gifts = () => reactive(new Gifts()) as Gifts
