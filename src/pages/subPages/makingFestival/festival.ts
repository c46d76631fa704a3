import { reactive } from 'vue'
import { loadedRecord } from '@/common/loadedRecord'
import { fetchFestival, fetchLayout, type FestivalLayout, type ThemeFestival } from './api'

/** What both pages of a festival show: itself, what it offers, and the sections that the operator has laid out. */
export class Festival<Offer> {
  id = ''
  /** All requests have ended, with or without an answer. */
  isLoaded = false
  record = loadedRecord<ThemeFestival>()
  offer = loadedRecord<Offer>({ silent: true })
  layout = loadedRecord<FestivalLayout>({ silent: true })

  constructor(private fetchOffer: (id: string) => Promise<Offer>) {}

  /** The inviter is told to the back end once. */
  open(id = '', inviter = '') {
    this.id = id
    let referee = inviter
    this.record.use(async () => {
      const festival = await fetchFestival(id, referee)
      referee = ''
      return festival
    })
    this.offer.use(() => this.fetchOffer(id))
    this.layout.use(() => fetchLayout(id))
  }

  async load() {
    await Promise.all([this.record.refresh(), this.offer.refresh(), this.layout.refresh()])
    this.isLoaded = true
  }
}

export const festivalOf = <Offer>(fetchOffer: (id: string) => Promise<Offer>) =>
  reactive(new Festival(fetchOffer)) as Festival<Offer>
