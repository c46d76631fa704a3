import { readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'

const FOLDER = join(
  dirname(createRequire(import.meta.url).resolve('@lobehub/fluent-emoji-3d/package.json')),
  'assets',
)
/** Whether a sign asks for its coloured form is left open by some texts. */
const plain = (name: string) => name.replaceAll('-fe0f', '')

/** People come in yellow unless a skin is named. */
const PALE = '1f3fb'

let files: Map<string, string> | undefined
const drawn = new Map<string, string>()

/** The emoji of a text, one by one. */
export const motifsOf = (text: string) =>
  [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment)

/** The picture of an emoji as a data address; it stands on the line at 15/16 of its height. */
export const motifImage = (motif: string) => {
  const known = drawn.get(motif)
  if (known !== undefined) return known
  files ??= new Map(readdirSync(FOLDER).map((file) => [plain(file.replace('.webp', '')), file]))
  const [first, ...more] = [...motif].map((sign) => sign.codePointAt(0)!.toString(16).padStart(4, '0'))
  const nameOf = (...parts: string[]) => plain(parts.join('-'))
  const file = files.get(nameOf(first, PALE, ...more)) ?? files.get(nameOf(first, ...more))
  const image = file ? `data:image/webp;base64,${readFileSync(join(FOLDER, file)).toString('base64')}` : ''
  drawn.set(motif, image)
  return image
}
