import type { ShareOptions } from '@capacitor/share'
import { config } from '@/config/site'
import { copyText } from './clipboard'
import { showToast } from './dialogs'
import type { ShareCard } from './pages'
import { isPhone } from './system'
import { isWechatInstalled, startWechat } from './wechat'

/** "copied": the person has the link; whether anybody gets it, nobody knows. */
export type ShareResult = 'shared' | 'copied' | 'cancelled' | 'failed'

/** The address under which anybody can open a shared page. Escaped, since a blank would end it in a chat. */
export const shareAddress = (path: string) => {
  const root = isPhone() ? config.siteroot : `${location.origin}${location.pathname}`
  return new URL(`${root}#${path.startsWith('/') ? '' : '/'}${path}`).href
}

const shareOnPhone = async (card: ShareOptions) => {
  const { Share } = await import('@capacitor/share')
  await Share.share(card)
}

/**
 * Hands a card to the phone's own sharing; where there is none, its link is copied. A browser does both only during the
 * tap itself: nothing is awaited before.
 */
export const shareCard = async ({ title = '', desc = '', path }: ShareCard): Promise<ShareResult> => {
  const url = shareAddress(path)
  if (isPhone() || navigator.share) {
    const card = { title, text: desc || title, url }
    try {
      await (isPhone() ? shareOnPhone(card) : navigator.share(card))
      return 'shared'
    } catch (error) {
      return /cancel|abort/i.test(String(error)) ? 'cancelled' : 'failed'
    }
  }
  if (!(await copyText(url))) return 'failed'
  showToast('链接已复制，快去分享吧')
  return 'copied'
}

/** Sends a card to a chat that opens the operator's mini program; without the chat app or a program, its link. */
export const shareMiniProgram = async (card: ShareCard, program: string): Promise<ShareResult> => {
  if (!isPhone() || !program) return shareCard(card)
  if (!(await isWechatInstalled().catch(() => false))) return shareCard(card)
  try {
    const { CapacitorWechat } = await startWechat()
    await CapacitorWechat.share({
      scene: 0,
      type: 'miniprogram',
      title: card.title,
      thumbUrl: card.imageUrl,
      miniProgramUsername: program,
      miniProgramPath: card.path,
      miniProgramType: 0,
      miniProgramWebPageUrl: config.siteroot,
    })
    return 'shared'
  } catch (error) {
    // Of a card without an answer Android says so when the next one is handed over.
    return /cancel|superseded/i.test(String(error)) ? 'cancelled' : 'failed'
  }
}
