import { readAddress } from './routes'

/** Routes that came by the address bar. Anybody may have made such a link, so pages don't trust what it says. */
const brought = new Set<string>()

export const isFromOutside = ({ url }: { url: string }) => brought.has(url)

/** A link in a text that somebody has written is no better. */
export const distrust = (url: string) => void brought.add(url)

/** The app gives a state to each history entry that it makes; an entry without one was typed or came by a link. */
const note = (state: { isBrought?: boolean } | null) => {
  if (!state || state.isBrought) brought.add(readAddress(location.hash))
}

note(history.state)
window.addEventListener('popstate', ({ state }) => note(state))
