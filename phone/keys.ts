import { closeSync, openSync, readdirSync, readSync } from 'node:fs'
import { join } from 'node:path'

/** Key stores, and the file that Android projects keep their passwords in. */
const NAME = /\.(jks|keystore|p12|pfx)$|^key(store)?\.properties$/i

/** Android Studio takes any name for a key store. This is how the kinds of them begin, and private keys without one. */
const START = /^(feedfeed|cececece|30(80|82....)0201(00|03))/
const TEXT_START = /^-----BEGIN [A-Z ]*PRIVATE KEY/

const startOf = (file: string) => {
  const bytes = Buffer.alloc(40)
  const opened = openSync(file, 'r')
  const length = readSync(opened, bytes)
  closeSync(opened)
  return bytes.subarray(0, length)
}

const isKey = (file: string) => {
  const start = startOf(file)
  return START.test(start.toString('hex')) || TEXT_START.test(start.toString('latin1'))
}

/** What signs apps in a folder. Links aren't followed: what they lead to stays when the folder is deleted. */
export const findKeys = (folder: string): string[] =>
  readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const place = join(folder, entry.name)
    if (entry.isDirectory()) return entry.name === 'node_modules' ? [] : findKeys(place)
    return entry.isFile() && (NAME.test(entry.name) || isKey(place)) ? [place] : []
  })
