import { reactive } from 'vue'
import { isRefusal } from '@/common/lostConnection'
import { messageOf } from '@/common/messages'
import { Newest } from '@/common/newest'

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

  constructor(private fetchQuote: (choice: Choice) => Promise<Quote>) {}

  isFor(choice: Choice) {
    return this.quoted === JSON.stringify(choice)
  }

  /** Asks once at a time for the same choice; rejects when no price comes. */
  read(value: Choice) {
    const choice = JSON.stringify(value)
    if (this.question?.choice !== choice) this.question = { choice, end: this.ask(value, choice) }
    return this.question.end
  }

  /** Asks for the same choice again; its price stays until the new one is here. */
  async refresh() {
    const { quoted } = this
    if (!quoted) return
    this.question = undefined
    this.read(JSON.parse(quoted) as Choice).catch(() => undefined)
    await this.settle()
  }

  /** Ends once no price is on its way. */
  private async settle() {
    while (this.question) await this.question.end.catch(() => undefined)
  }

  /** It may be another one by now. */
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
      if (isNewest()) this.isLost = true
      if (isNewest() && isRefusal(failure)) this.refusal = messageOf(failure)
      throw failure
    } finally {
      if (isNewest()) this.question = undefined
    }
  }
}

export const quotedPrice = <Choice, Quote>(fetchQuote: (choice: Choice) => Promise<Quote>) =>
  reactive(new QuotedPrice<Choice, Quote>(fetchQuote)) as QuotedPrice<Choice, Quote>
