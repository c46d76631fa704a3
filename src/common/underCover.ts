import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'

/** While old rows still stand there, nobody takes them for what has just been chosen. */
export const underCover = async <Answer>(hasRows: boolean, request: Promise<Answer>) => {
  if (!hasRows) return request
  showLoadingIndicator('', { mask: true })
  try {
    return await request
  } finally {
    hideLoadingIndicator()
  }
}
