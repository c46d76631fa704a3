import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'

/** Covers the old rows until the new ones are here: people would take them for what they have just chosen. */
export const underCover = async <Answer>(hasRows: boolean, request: Promise<Answer>) => {
  if (!hasRows) return request
  showLoadingIndicator('', { mask: true })
  try {
    return await request
  } finally {
    hideLoadingIndicator()
  }
}
