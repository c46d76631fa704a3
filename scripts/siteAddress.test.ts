import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { faultOfFile } from './siteAddress.ts'

const LINE = 'VITE_SITE_ROOT=https://shop.example/\r\n'

test.each([
  ['as it shall be', '.env.local', Buffer.from(LINE), undefined],
  ['by PowerShell', '.env.local', Buffer.from(`\uFEFF${LINE}`, 'utf16le'), 'UTF-8'],
  ['with a byte-order mark', '.env.local', Buffer.from(`\uFEFF${LINE}`), 'UTF-8'],
  ['with a second ending', '.env.local.txt', Buffer.from(LINE), 'take the ".txt" off'],
])('a settings file that would be passed over is named: %s', (_, name, bytes, words) => {
  const folder = mkdtempSync(join(tmpdir(), 'settings-'))
  writeFileSync(join(folder, name), bytes)
  const fault = faultOfFile(folder)
  rmSync(folder, { recursive: true })
  if (words) expect(fault).toContain(words)
  else expect(fault).toBeUndefined()
})
