import { isOn } from '@/common/values'
import { store } from '@/store'

/** Somebody sells, says the back end; what the phone knows of him may be from before he was approved. */
export const noteDealer = () => {
  const user = store.state.userInfo
  if (isOn(user?.user_id) && user?.dealer_user !== 1) store.commit('userInfo', { ...user, dealer_user: 1 })
}
