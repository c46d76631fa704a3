export interface SoundEvents {
  onPlay?: () => void
  onStop?: () => void
  onEnd?: () => void
  onTime?: (position: number, length: number) => void
}

export class Sound {
  private readonly audio = new Audio()
  private waiting = false
  private readonly onTouch = () => {
    this.stopWaiting()
    this.play()
  }

  constructor(source: string, { onPlay, onStop, onEnd, onTime }: SoundEvents, { loop = false } = {}) {
    this.audio.preload = 'metadata'
    this.audio.loop = loop
    this.audio.src = source
    this.audio.onplay = () => onPlay?.()
    this.audio.onpause = this.audio.onerror = () => onStop?.()
    this.audio.onended = () => onEnd?.()
    this.audio.ontimeupdate = this.audio.onloadedmetadata = () => {
      const { currentTime, duration } = this.audio
      onTime?.(currentTime, Number.isFinite(duration) ? duration : 0)
    }
  }

  set source(source: string) {
    this.audio.src = source
  }

  get length() {
    return Number.isFinite(this.audio.duration) ? this.audio.duration : 0
  }

  /** Browsers play no sound before the person has touched the page. `insist`: it starts then. */
  play(insist = false) {
    this.audio.play().catch((error: unknown) => {
      if (!insist || (error as DOMException).name !== 'NotAllowedError' || this.waiting) return
      this.waiting = true
      document.addEventListener('click', this.onTouch, true)
    })
  }

  pause() {
    this.stopWaiting()
    this.audio.pause()
  }

  seek(position: number) {
    this.audio.currentTime = position
    this.play()
  }

  destroy() {
    this.pause()
    this.audio.onplay = this.audio.onpause = this.audio.onerror = this.audio.onended = null
    this.audio.ontimeupdate = this.audio.onloadedmetadata = null
    this.audio.removeAttribute('src')
  }

  private stopWaiting() {
    this.waiting = false
    document.removeEventListener('click', this.onTouch, true)
  }
}
