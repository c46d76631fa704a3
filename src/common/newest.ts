/**
 * Old answers never overwrite newer ones: `const isNewest = this.quotes.next()` before a request, and its answer
 * counts only while `isNewest()` holds.
 */
export class Newest {
  private count = 0

  next() {
    const mine = ++this.count
    return () => mine === this.count
  }

  /** Whatever is still on the way no longer counts. */
  drop() {
    this.count += 1
  }
}

/** For whoever waits for an answer that a newer question may overtake: he gets that one's. */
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

/** Where an older answer is better than none: it counts until a newer one has arrived. */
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
