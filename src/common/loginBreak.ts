import { LOGIN } from '@/config/pageTable'
import { topPage, type OpenPage } from '@/platform/pages'

const kept = new Map<string, { page: OpenPage; typed: unknown }>()

const keyOf = ({ route, options }: OpenPage) => `${route} ${JSON.stringify(options)}`

/**
 * What a visitor was writing when he was asked to log in: that page closes, and the one that opens after the login goes
 * on with it. Whoever was logged in before finds his page itself again.
 *
 *     load() { this.text = takeTyped<string>(this.$page) ?? '' }
 *     unload() { keepTyped(this.$page, this.text) }
 */
export const keepTyped = (page: OpenPage, typed: unknown) => {
  if (topPage()?.route === LOGIN) kept.set(keyOf(page), { page, typed })
}

/** Once, and for nobody else; what a visitor has written belongs to whoever logs in. */
export const takeTyped = <Typed>(page: OpenPage) => {
  const found = kept.get(keyOf(page))
  kept.delete(keyOf(page))
  return found && !found.page.isForeign() ? (found.typed as Typed) : undefined
}
