import { sharedNow } from './clock'

/** Ticks each second, is right again after the phone has slept, and reports its end once. */
export class Countdown {
  private timer: ReturnType<typeof setTimeout> | undefined
  private endsAt = 0
  private readonly wake = () => {
    if (document.visibilityState === 'visible' && this.timer !== undefined) this.tick()
  }

  constructor(
    private readonly onTick: (secondsLeft: number) => void,
    private readonly onEnd: () => void = () => {},
  ) {}

  start(seconds: number) {
    this.stop()
    this.endsAt = sharedNow() + (seconds > 0 ? seconds : 0) * 1000
    document.addEventListener('visibilitychange', this.wake)
    this.tick()
  }

  stop() {
    clearTimeout(this.timer)
    this.timer = undefined
    document.removeEventListener('visibilitychange', this.wake)
  }

  private tick() {
    clearTimeout(this.timer)
    const remaining = Math.max(0, this.endsAt - sharedNow())
    // Rounded up near the end: a page that asks the back end at 0 must not be too early.
    const left = remaining > 0 ? Math.max(1, Math.round(remaining / 1000)) : 0
    if (left > 0) this.timer = setTimeout(() => this.tick(), remaining - (left - 1) * 1000)
    else this.stop()
    this.onTick(left)
    if (left === 0) this.onEnd()
  }
}

export interface TimeLeft {
  days: number
  /** 0 to 23. */
  hours: number
  /** All hours, the days included. */
  allHours: number
  minutes: number
  seconds: number
}

export const splitSeconds = (total: number): TimeLeft => {
  const whole = Math.max(0, Math.floor(total))
  return {
    days: Math.floor(whole / 86400),
    hours: Math.floor((whole % 86400) / 3600),
    allHours: Math.floor(whole / 3600),
    minutes: Math.floor((whole % 3600) / 60),
    seconds: whole % 60,
  }
}

export const twoDigits = (value: number) => String(value).padStart(2, '0')
