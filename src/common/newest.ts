/**
 * Keeps old answers from overwriting newer ones: call `const isNewest = this.quotes.next()` before each request, and
 * use its answer only if `isNewest()` is still true.
 */
export class Newest {
  private count = 0

  next() {
    const mine = ++this.count
    return () => mine === this.count
  }

  /** Answers that are still on their way no longer count. */
  drop() {
    this.count += 1
  }
}

/** For whoever waits for a reading that may be asked for again meanwhile: he waits for the last one. */
export class Readings {
  private last?: Promise<unknown>

  async end(reading: Promise<unknown>) {
    this.last = reading
    let awaited: Promise<unknown> | undefined
    while (awaited !== this.last) {
      awaited = this.last
      await awaited
    }
  }
}

/** Where an old answer is better than none: it counts as long as no newer one has arrived. */
export class Arrivals {
  private asked = 0
  private latest = 0

  next() {
    const mine = ++this.asked
    return () => {
      if (mine < this.latest) return false
      this.latest = mine
      return true
    }
  }
}
