import type { UserInfo } from '@/common/records'
import { isEmptyMobile } from '@/common/util'
import type { Tier } from '../api'

/** The page of the travel card that somebody holds. */
export const CARD = 'pages/subPages/member/active/vip_info' as const

/** Only a user with a phone number can buy one. */
export const canBuy = ({ user_id: id, mobile }: Partial<UserInfo>) => Boolean(id) && !isEmptyMobile(mobile)

/** What a tier brings, by the names that the operator has given. */
export const benefitsOf = ({ name, images }: Tier) => [
  name,
  ...(images ?? []).map((perk) => perk.name ?? '').sort(),
]

export const purchaseOf = ({ card_id, card_price }: Tier) => ({
  pay_from: 'checkout' as const,
  memberType: 1,
  memberCard: card_id,
  actual_pay_price: card_price,
})
