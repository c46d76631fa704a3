import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { faultOfIcon } from './androidFiles.ts'

const icon = readFileSync('public/icon.svg', 'utf8')

test.each([
  ['', ''],
  [' 1024 1024"', ' 512 512"'],
  ['class="ground"', ''],
  ['stop-color="#f9452b"', 'style="stop-color:#f9452b"'],
  ['<path class="mark"', '<path'],
])('an icon that the apps can not be drawn from is refused: %j becomes %j', (passage, other) => {
  expect(icon).toContain(passage)
  expect(Boolean(faultOfIcon(icon.replace(passage, other)))).toBe(Boolean(passage))
})
