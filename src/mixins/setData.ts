import type { ComponentPublicInstance } from 'vue'

/**
 * Assigns a batch of values to a page or component; a key with "." names a nested member, whose other members
 * stay.
 */
export function setData(this: ComponentPublicInstance, values: Record<string, unknown>) {
  for (const [path, value] of Object.entries(values)) {
    const keys = path.split('.')
    const last = keys.pop() as string
    let target = this as unknown as Record<string, unknown>
    for (const key of keys) {
      if (typeof target[key] !== 'object' || target[key] === null) target[key] = {}
      target = target[key] as Record<string, unknown>
    }
    target[last] = value
  }
  // Vue doesn't watch members that the page hasn't declared.
  if (this.$.isMounted) this.$forceUpdate()
}
