import { isOn } from '@/common/values'
import { store } from '@/store'

/** For when the back end has treated the person as a distributor: the stored record may be from before he was one. */
export const noteDealer = () => {
  const user = store.state.userInfo
  if (isOn(user?.user_id) && user?.dealer_user !== 1) store.commit('userInfo', { ...user, dealer_user: 1 })
}
