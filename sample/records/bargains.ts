import { themeMemory } from '../theme.ts'

/** What a look at goods or a merchant takes off a bargain that has asked for it. */
export const VISIT_REWARD = '1.50'

/** Somebody lets friends bring a price down. */
export interface Bargain {
  id: number
  user_id: number
  goods_id: number
  /** What he pays now. */
  price: string
}

export const bargains = themeMemory(() => [] as Bargain[])
