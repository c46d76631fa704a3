import type { AppSetting } from '@/common/records'

export interface CardWords {
  /** The card wallet. */
  wallet: string
  /** One use of a card. */
  use: string
}

/** What the operator calls them; empty until the settings are here. */
export const cardWords = ({ card }: AppSetting): CardWords => ({
  wallet: card?.font?.ka_bao ?? '',
  use: card?.font?.ci ?? '',
})
