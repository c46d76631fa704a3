import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { faultOfIcon } from './androidFiles.ts'

const icon = readFileSync('public/icon.svg', 'utf8')

test.each([
  ['', '', undefined],
  [' 1024 1024"', ' 512 512"', 'viewBox="0 0 1024 1024"'],
  ['class="ground"', '', 'a rect with class="ground"'],
  ['stop-color="#f9452b"', 'style="stop-color:#f9452b"', 'exactly two stop-color="#…"'],
  ['<path class="mark"', '<path', 'exactly one path with class="mark" before its d'],
])('an icon that the apps can not be drawn from is refused: %j becomes %j', (passage, other, missing) => {
  expect(icon).toContain(passage)
  expect(faultOfIcon(icon.replace(passage, other))).toBe(missing && `public/icon.svg needs ${missing}.`)
})
