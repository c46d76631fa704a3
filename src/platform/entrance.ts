import { readAddress } from './routes'

/** Routes that the address bar has brought: whoever made such a link has chosen what the page shows and does. */
const brought = new Set<string>()

export const isFromOutside = ({ url }: { url: string }) => brought.has(url)

/** Only the app's own entries have a state; it outlives a reload, and says whether the route came from outside. */
const note = (state: { isBrought?: boolean } | null) => {
  if (!state || state.isBrought) brought.add(readAddress(location.hash))
}

note(history.state)
window.addEventListener('popstate', ({ state }) => note(state))
