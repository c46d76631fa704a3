import type { ShareOptions } from '@capacitor/share'
import { findPage } from '@/config/pageTable'
import { config } from '@/config/site'
import { copyText } from './clipboard'
import { showToast } from './dialogs'
import type { ShareCard } from './pages'
import { parseRoute, readAddress } from './routes'
import { isPhone } from './system'
import { isWechatInstalled, startWechat } from './wechat'

/** "copied": the person has the link on his clipboard, and may send it or not. */
export type ShareResult = 'shared' | 'copied' | 'cancelled' | 'failed'

const webRoot = () => (isPhone() ? config.siteroot : `${location.origin}${location.pathname}`)

/** A web address that opens the page for anybody. It is escaped, as chats would cut it off at a blank. */
export const shareAddress = (path: string) =>
  new URL(`${webRoot()}#${path.startsWith('/') ? '' : '/'}${path}`).href

/** The page that such an address opens, without "/" in front; empty for all others. */
export const sharedPath = (address: string) => {
  const { origin, pathname, hash } = new URL(address)
  const path = `${origin}${pathname}` === webRoot() ? readAddress(hash) : ''
  return findPage(parseRoute(path).route) ? path : ''
}

const shareOnPhone = async (card: ShareOptions) => {
  const { Share } = await import('@capacitor/share')
  await Share.share(card)
}

/**
 * Opens the phone's own sharing menu; where there is none, copies the link. Await nothing before: a browser does both
 * only during the tap itself.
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

/** A card that opens the operator's mini program in WeChat. Without a `program`, or without WeChat: the link. */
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
    // "superseded": Android never heard what became of the card before, and says so only now.
    return /cancel|superseded/i.test(String(error)) ? 'cancelled' : 'failed'
  }
}
