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
