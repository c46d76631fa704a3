import { app } from '@/common/app'
import { storage } from '@/platform/storage'

/** The back end keeps a closed account, so that its user can take it back. */
export const closeAccount = () =>
  app._postP('user/updateStatus', { user_id: storage.get('user_id'), status: 2 })
