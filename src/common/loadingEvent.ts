import { nextTick } from 'vue'
import { topPage } from '@/platform/pages'

type Listener = (shown: boolean) => void
const listeners = new Set<Listener>()

/** For the loading screens of pages. */
export const onHideLoading = (listener: Listener) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Takes away the loading screens of all open pages. */
export const hideLoading = async () => {
  if (!topPage()) return
  await nextTick()
  listeners.forEach((listener) => listener(false))
}
