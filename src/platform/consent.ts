import { showModal } from './dialogs'
import { storage } from './storage'
import { isPhone, platformName } from './system'

/** Whether the person has agreed to the privacy terms; only Android phones ask for it. */
export const hasConsent = () => {
  if (platformName() !== 'android') return true
  return storage.get<boolean>('privacyConsent') ?? !isPhone()
}

export const askForConsent = async () => {
  const { confirm } = await showModal({
    title: '服务协议和隐私政策',
    content:
      '请阅读并同意《服务协议》和《隐私政策》。我们会按其中所述使用您的设备信息和位置信息，为您提供服务。',
    confirmText: '同意',
    cancelText: '暂不同意',
  })
  storage.set('privacyConsent', confirm)
  return confirm
}

/** Nobody has refused what he was never asked. True when the person agrees now. */
export const askAtFirstStart = async () =>
  !hasConsent() && storage.get('privacyConsent') === undefined && (await askForConsent())
