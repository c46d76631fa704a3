const faultOfAddress = (root: string) => {
  if (!/^https?:\/\//.test(root) || !URL.canParse(root))
    return `VITE_SITE_ROOT must begin with "https://" or "http://"; it is "${root}".`
  if (!root.endsWith('/')) return `VITE_SITE_ROOT must end in "/": write "${root}/".`
}

const ENTRY = 'web/index.php'

/**
 * A back end that sends every request on to another address loses what people post. One that can't be reached from
 * here may still be right.
 */
const faultOfAnswer = async (root: string) => {
  const address = `${root}${ENTRY}?s=api/setting/index`
  const answer = await fetch(address, { redirect: 'manual', signal: AbortSignal.timeout(5000) }).catch(
    () => null,
  )
  const place = answer && answer.status >= 300 && answer.status < 400 && answer.headers.get('location')
  if (!place) return
  const { href } = new URL(place, address)
  const end = href.indexOf(ENTRY)
  const advice = end < 0 ? `name the address that answers itself` : `write "${href.slice(0, end)}"`
  return `VITE_SITE_ROOT is "${root}", which sends requests on to another address: ${advice}.`
}

/** What is wrong with an address of the back end, in one sentence; nothing when it may be right. */
export const faultOfSite = async (root: string) =>
  root ? (faultOfAddress(root) ?? (await faultOfAnswer(root))) : undefined
