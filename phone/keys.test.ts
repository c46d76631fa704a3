import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { findKeys } from './keys.ts'

test.each([
  ['android/app/upload.JKS', '', true],
  ['ios/build.keychain-db', '', true],
  // Key stores of both kinds, and what a push service gives out once.
  ['android/shop', '\xfe\xed\xfe\xed\0\0\0\x02', true],
  ['android/shop.store', '\x30\x82\x09\xda\x02\x01\x03\x30', true],
  ['ios/AuthKey.p8', '-----BEGIN PRIVATE KEY-----\nMIG', true],
  ['ios/distribution.pem', 'Bag Attributes\n    friendlyName: shop\n-----BEGIN PRIVATE KEY-----\nMIG', true],
  ['ios/distribution.cer', '\x30\x82\x05\xb0\x30\x82\x04\x98', false],
  // The password of a key that lies elsewhere.
  ['android/gradle.properties', 'android.useAndroidX=true\nSHOP_STORE_PASSWORD=secret', true],
  ['android/gradle.properties', 'android.useAndroidX=true', false],
  ['android/app/build.gradle', 'release {\n  storePassword "secret"\n}', true],
  ['android/app/build.gradle', "release {\n  storePassword keys['storePassword']\n}", false],
  ['android/.git', '', true],
  ['node_modules/a/test.p12', '', false],
])('a key is known by its name or by what it holds: %s %j', (name, start, isKey) => {
  const folder = mkdtempSync(join(tmpdir(), 'keys-'))
  const file = join(folder, name)
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, start, 'latin1')
  const found = findKeys(folder)
  rmSync(folder, { recursive: true })
  expect(found).toEqual(isKey ? [file] : [])
})
