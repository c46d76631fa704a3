import type { LoadOptions } from '@/platform/routes'

type Listener = (purchase: LoadOptions) => void
const listeners = new Set<Listener>()

/** For pages that hold a cart of their own: they hear what the checkout was opened with once that has been paid. */
export const onPaid = (listener: Listener) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const reportPaid = (purchase: LoadOptions) => listeners.forEach((listener) => listener(purchase))
