import { reactive } from 'vue'
import { reasonOf } from '@/common/lostConnection'
import type { Shown } from '@/common/matters'
import { Newest, Readings } from '@/common/newest'

/**
 * What the back end asks for a choice that people go on changing. The price stays while the next one is on its way, but
 * it belongs to its own choice only: nobody pays it for another.
 *
 *     data: () => ({ price: quotedPrice(fetchQuote) }),
 *     pay() { if (this.price.isFor(this.choice)) … }
 */
export class QuotedPrice<Choice, Quote> {
  quote = {} as Quote
  /** The newest price did not come. */
  isLost = false
  /** Why, where the back end has said it. */
  refusal = ''
  /** When it was asked for. */
  askedAt = 0
  private quoted = ''
  private question?: { choice: string; end: Promise<void> }
  private newest = new Newest()
  private readings = new Readings()

  constructor(private fetchQuote: (choice: Choice) => Promise<Quote>) {}

  isFor(choice: Choice) {
    return this.quoted === JSON.stringify(choice)
  }

  /** Asks once at a time for the same choice, and ends with the newest question; rejects when no price comes. */
  read(value: Choice) {
    const choice = JSON.stringify(value)
    if (this.question?.choice !== choice) this.question = { choice, end: this.ask(value, choice) }
    return this.readings.end(this.question.end)
  }

  /** Asks anew in any case; the price before stays until the new one is here. Never rejects. */
  refresh(value: Choice) {
    this.question = undefined
    return this.read(value).catch(() => undefined)
  }

  /** The price of what is chosen, for a `basis`. `also` reads what the choice is made from. */
  shownFor(choice: () => Choice, also?: () => Promise<unknown>): Shown {
    const shown = {
      askedAt: 0,
      refusal: '',
      refresh: async () => {
        await Promise.all([this.refresh(choice()), also?.()])
        Object.assign(shown, { askedAt: this.askedAt, refusal: this.refusal })
      },
    }
    return shown
  }

  /** The price may have changed: none counts until it has been asked for again. */
  forget() {
    this.newest.drop()
    this.quoted = ''
    this.question = undefined
  }

  private async ask(value: Choice, quoted: string) {
    const isNewest = this.newest.next()
    const askedAt = Date.now()
    this.isLost = false
    this.refusal = ''
    try {
      const quote = await this.fetchQuote(value)
      if (isNewest()) Object.assign(this, { quote, quoted, askedAt })
    } catch (failure) {
      if (!isNewest()) return
      this.isLost = true
      this.refusal = reasonOf(failure)
      throw failure
    } finally {
      if (isNewest()) this.question = undefined
    }
  }
}

export const quotedPrice = <Choice, Quote>(fetchQuote: (choice: Choice) => Promise<Quote>) =>
  reactive(new QuotedPrice<Choice, Quote>(fetchQuote)) as QuotedPrice<Choice, Quote>
