import { hasConsent } from '@/platform/consent'
import { showToast } from '@/platform/dialogs'
import { scan, type ScanOptions } from '@/platform/scanner'
import { NO_CONSENT } from './messages'

export const scanCode = (options: ScanOptions = {}) => {
  if (hasConsent()) scan({ ...options })
  else showToast(NO_CONSENT)
}
