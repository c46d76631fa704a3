/**
 * Assigns a batch of values to a page or component; a key with "." names a nested member, whose other members
 * stay.
 */
export function setData(this: object, values: Record<string, unknown>) {
  for (const [path, value] of Object.entries(values)) {
    const keys = path.split('.')
    const last = keys.pop() as string
    let target = this as Record<string, unknown>
    for (const key of keys) {
      if (typeof target[key] !== 'object' || target[key] === null) target[key] = {}
      target = target[key] as Record<string, unknown>
    }
    target[last] = value
  }
}
