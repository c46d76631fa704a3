import { urlEncode } from '@/common/navigation'
import { shareWithFriend } from '@/common/sharing'

/** Invites a friend to the card wallet, or to a card of `offer`. */
export const shareCards = (title: string, offer?: Record<string, unknown>) => {
  const path = offer ? `createOrder?${urlEncode(offer)}` : 'index'
  return shareWithFriend({ title, path: `/pages/subPages/card/${path}` })
}
