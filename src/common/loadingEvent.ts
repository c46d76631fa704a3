import { nextTick } from 'vue'
import { topPage } from '@/platform/pages'

type Listener = (shown: boolean) => void
const listeners = new Set<Listener>()

/** Every page-loading overlay listens as long as it lives. */
export const onHideLoading = (listener: Listener) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Lifts the page-loading overlays of all open pages. */
export const hideLoading = async () => {
  if (!topPage()) return
  await nextTick()
  listeners.forEach((listener) => listener(false))
}
