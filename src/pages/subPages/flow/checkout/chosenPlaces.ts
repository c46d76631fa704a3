import { isSame } from '@/common/values'
import { getUserId } from '@/common/login'
import { store } from '@/store'

/**
 * Address and stores are chosen on pages of their own, which leave them in the store. What a checkout finds there belongs to
 * the one below: called when the upper one closes, this gives it back, with what has been changed in that address since.
 */
export const keepPlacesBelow = () => {
  const { addressData: address, storeData: stores } = store.state
  const owner = getUserId()
  return () => {
    const isHis = !owner || isSame(owner, getUserId())
    const isEdited = isSame(address?.address_id, store.state.addressData?.address_id)
    if (!isEdited) store.commit('addressData', isHis ? address : null)
    store.commit('storeData', isHis ? stores : null)
  }
}
