import { closeSync, openSync, readdirSync, readSync } from 'node:fs'
import { join } from 'node:path'

/** Key stores, keychains, and keys as the tools of Android and Apple name them. */
const NAME = /\.(jks|keystore|p12|pfx|pk8|keychain(-db)?|developerprofile)$/i

/** Android Studio takes any name for a key store. This is how the kinds of them begin, and private keys without one. */
const START = /^(feedfeed|cececece|30(80|82....)0201(00|03))/

/** Certificates and remarks may stand before it. */
const PRIVATE_KEY = /^-----BEGIN [A-Z ]*PRIVATE KEY/m

/** Without its password a key is lost, too. A Gradle script that reads it from elsewhere has no quote there. */
const PASSWORDS = [
  { files: /\.(properties|env)\b/i, password: /password\s*[=:]\s*\S/i },
  { files: /\.gradle\b/i, password: /(store|key)Password[ =(]+["']/ },
]

const startOf = (file: string) => {
  const bytes = Buffer.alloc(16384)
  const opened = openSync(file, 'r')
  const length = readSync(opened, bytes)
  closeSync(opened)
  return bytes.subarray(0, length)
}

const isKey = (name: string, file: string) => {
  if (NAME.test(name)) return true
  const start = startOf(file)
  const text = start.toString('latin1')
  return (
    START.test(start.toString('hex', 0, 16)) ||
    PRIVATE_KEY.test(text) ||
    PASSWORDS.some(({ files, password }) => files.test(name) && password.test(text))
  )
}

/**
 * What signs apps in a folder, and repositories, which may hold it in an older version. Links aren't followed: what they
 * lead to stays when the folder is deleted.
 */
export const findKeys = (folder: string): string[] =>
  readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const place = join(folder, entry.name)
    if (entry.name === '.git') return [place]
    if (entry.isDirectory()) return entry.name === 'node_modules' ? [] : findKeys(place)
    return entry.isFile() && isKey(entry.name, place) ? [place] : []
  })
