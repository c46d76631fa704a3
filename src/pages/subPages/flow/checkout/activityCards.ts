import { reactive } from 'vue'
import type { Cents } from '@/common/money'
import type { ActivityCard } from '../api'
import { activityCardsPrice } from './price'

/** Prepaid cards of the buyer that pay for a booking. */
export class ActivityCards {
  cardPopupList: ActivityCard[] = []
  activeCardList: ActivityCard[] = []
  cardPopupShow = false

  open() {
    this.cardPopupShow = true
  }

  /** Nothing where no card pays. */
  price(count: number, nights?: number): Cents | undefined {
    return this.activeCardList.length ? activityCardsPrice(this.activeCardList, count, nights) : undefined
  }
}

export const activityCards = () => reactive(new ActivityCards()) as ActivityCards
