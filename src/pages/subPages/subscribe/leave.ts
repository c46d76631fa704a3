import { pause } from '@/common/timing'
import { showToast } from '@/platform/dialogs'
import type { OpenPage } from '@/platform/pages'

/** Says what has been done, and closes the page a moment later, if the person has not done so. */
export const leaveWith = async (page: OpenPage, message: string, wait: number) => {
  showToast(message, { icon: 'success' })
  await pause(wait)
  page.back()
}
