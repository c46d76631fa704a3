import { showToast } from '@/platform/dialogs'

/** What the back end says to something that a leader has done. */
export const tellAnswer = ({ msg }: { msg?: string }, icon: 'none' | 'success' = 'none') => {
  if (msg) showToast(msg, { icon })
}
