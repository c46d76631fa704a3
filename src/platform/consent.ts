import { watch } from 'vue'
import { showModal } from './dialogs'
import { pages, pushPage, topPage } from './pages'
import { storage } from './storage'
import { isPhone, platformName } from './system'

/** Whether the person has agreed to the privacy policy. Only on Android phones he has to. */
export const hasConsent = () => {
  if (platformName() !== 'android') return true
  return storage.get<boolean>('privacyConsent') ?? !isPhone()
}

const TEXTS = 'pages/mainPages/richtext/setrich?richtype='

/** Ends when the person has come back from the page. */
const readPage = (url: string) =>
  new Promise<void>((resolve) => {
    if (!pushPage(url)) return resolve()
    const text = topPage()
    watch(
      () => pages.some((page) => page === text),
      () => resolve(),
      { once: true },
    )
  })

export const askForConsent = async (): Promise<boolean> => {
  const { confirm, read } = await showModal({
    title: '服务协议和隐私政策',
    content:
      '请阅读并同意《服务协议》和《隐私政策》。我们会按其中所述使用您的设备信息和位置信息，为您提供服务。',
    confirmText: '同意',
    cancelText: '暂不同意',
    compulsory: true,
    reads: { '《服务协议》': `${TEXTS}agreement`, '《隐私政策》': `${TEXTS}policy` },
  })
  if (read) {
    await readPage(read)
    return askForConsent()
  }
  storage.set('privacyConsent', confirm)
  return confirm
}

/** True if the person agrees now. Whoever has refused before is not asked. */
export const askAtFirstStart = async () =>
  !hasConsent() && storage.get('privacyConsent') === undefined && (await askForConsent())
