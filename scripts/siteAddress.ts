import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const ENTRY = 'web/index.php'

/**
 * What Windows makes of the file: UTF-16 from PowerShell, a mark before the first name or a second ending from Notepad.
 * Its settings would be passed over in silence.
 */
export const faultOfFile = (folder: string) => {
  const file = join(folder, '.env.local')
  if (existsSync(file))
    return /^\uFEFF|\0/.test(readFileSync(file, 'utf8'))
      ? '.env.local can\'t be read: save it in UTF-8 without a byte-order mark. Notepad calls that "UTF-8".'
      : undefined
  if (existsSync(`${file}.txt`)) return 'Windows has named the file ".env.local.txt": take the ".txt" off.'
}

const faultOfAddress = (root: string) => {
  if (!/^https?:\/\//.test(root) || !URL.canParse(root))
    return `VITE_SITE_ROOT must begin with "https://" or "http://"; it is "${root}".`
  const [start] = root.split(ENTRY)[0].split(/[?#]/)
  const right = start.endsWith('/') ? start : `${start}/`
  if (root !== right)
    return `VITE_SITE_ROOT ends in "/", right before "${ENTRY}": write "${right}", not "${root}".`
}

/** What is wrong with an address of the back end, in one sentence. */
interface Finding {
  fault?: string
  /** It may pass: the back end may be under repair. */
  doubt?: string
}

/**
 * A back end that sends every request on to another address loses what people post. One that can't be reached from
 * here may still be right.
 */
const readAnswer = async (root: string): Promise<Finding> => {
  const address = `${root}${ENTRY}?s=api/setting/index`
  const answer = await fetch(address, { redirect: 'manual', signal: AbortSignal.timeout(5000) }).catch(
    () => null,
  )
  if (!answer) return {}
  const place = answer.status >= 300 && answer.status < 400 && answer.headers.get('location')
  if (place) {
    const { href } = new URL(place, address)
    const end = href.indexOf(ENTRY)
    const advice = end < 0 ? `name the address that answers itself` : `write "${href.slice(0, end)}"`
    return { fault: `VITE_SITE_ROOT is "${root}", which sends requests on to another address: ${advice}.` }
  }
  const isJson = await answer.json().then(
    () => true,
    () => false,
  )
  if (answer.status === 200 && isJson) return {}
  const what = answer.status === 200 ? 'no JSON' : answer.status
  return { doubt: `${address} answers ${what}: is VITE_SITE_ROOT right? It ends before "web/".` }
}

export const checkSite = async (root: string): Promise<Finding> => {
  const fault = faultOfFile('.') ?? (root && faultOfAddress(root))
  if (fault) return { fault }
  return root ? readAnswer(root) : {}
}
