import { reactive } from 'vue'
import { sharedNow } from '@/common/clock'

const SECOND = 1000

/** The moment that the page's countdowns are drawn for; the page moves it on with each tick. */
export class PageClock {
  /** Milliseconds. */
  moment = sharedNow()
  private timer = 0

  start(tick: () => void) {
    this.stop()
    this.timer = window.setInterval(tick, SECOND)
    this.moment = sharedNow()
  }

  stop() {
    clearInterval(this.timer)
  }
}

export const pageClock = () => reactive(new PageClock()) as PageClock
