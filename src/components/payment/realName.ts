import { app } from '@/common/app'
import { refreshUser } from '@/common/login'
import { hasRealName } from '@/common/person'
import { isSame } from '@/common/values'
import { showModal, type ModalOptions } from '@/platform/dialogs'
import { store } from '@/store'

/**
 * Some operators let nobody buy or top up who has not proved his name. It may have been approved while the app was open, so
 * nobody is refused before the back end has been asked again.
 */
export const lacksRealName = async () => {
  if (!isSame(store.getters.getappSetting?.share?.is_force_real, 1) || hasRealName() !== 'no') return false
  await refreshUser()
  return hasRealName() === 'no'
}

export const askForRealName = async (words: ModalOptions) => {
  const { confirm } = await showModal({ title: '友情提示', ...words })
  if (confirm) app.navigationTo({ url: 'pages/subPages/withdraw/apply/authentication' })
}
