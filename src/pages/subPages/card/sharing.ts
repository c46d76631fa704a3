import { app } from '@/common/app'
import { getUserId } from '@/common/login'
import { shareWithFriend } from '@/common/sharing'

/** Invites a friend to the card wallet, or to a card of `offer`; whoever shares is the inviter. */
export const shareCards = (title: string, offer?: Record<string, unknown>) => {
  const scene = encodeURIComponent(`a=${getUserId()}`)
  const path = offer
    ? `createOrder?${app.urlEncode({ ...offer, referee_id: getUserId() })}`
    : `index?scene=${scene}`
  return shareWithFriend({ title, path: `/pages/subPages/card/${path}` })
}
