import { LOGIN } from '@/config/pageTable'
import { topPage, type OpenPage } from '@/platform/pages'

const kept = new Map<string, { page: OpenPage; typed: unknown }>()

const keyOf = ({ route, options }: OpenPage) => `${route} ${JSON.stringify(options)}`

/**
 * For pages that a visitor may fill in. When he is asked to log in, the page closes; the one that opens after the
 * login shows what he had typed. (If a login merely runs out, the page itself waits behind the new one.)
 *
 *     load() { this.text = takeTyped<string>(this.$page) ?? '' }
 *     unload() { keepTyped(this.$page, this.text) }
 */
export const keepTyped = (page: OpenPage, typed: unknown) => {
  if (topPage()?.route === LOGIN) kept.set(keyOf(page), { page, typed })
}

/** Gives the text once, and to nobody but the person who typed it. */
export const takeTyped = <Typed>(page: OpenPage) => {
  const found = kept.get(keyOf(page))
  kept.delete(keyOf(page))
  return found && !found.page.isForeign() ? (found.typed as Typed) : undefined
}
