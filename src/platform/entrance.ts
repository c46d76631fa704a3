import { readAddress } from './routes'

/** Routes that the address bar has brought: whoever made such a link has chosen what the page shows and does. */
const brought = new Set<string>()
const note = () => brought.add(readAddress(location.hash))

note()
window.addEventListener('popstate', ({ state }) => {
  if (!state) note()
})

export const isFromOutside = ({ url }: { url: string }) => brought.has(url)
