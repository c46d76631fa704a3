/*
 * Searches the app's sources under src for the names of back end pictures and holds each against
 * the keys of DRAWINGS. A file counts only if it mentions one of the ROOTS.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { DRAWINGS } from './defaultImages.ts'

/** What makes an address of a picture at the back end. */
const ROOTS = /getImageRoot|imageRoot|img\/default\/we|static\/image\/|yun_url/
const OWN = /static\/images\/[\w/-]+\.png/g
const NAME = /['"`/]((?:[\w-]|\$\{[^}]*\})+\.(?:png|gif))(?:\?\d+)?['"`]/g

test('the list of default pictures names all that the app asks for', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!\.test)\.(vue|ts)$/.test(file),
  )
  const asked = files.flatMap((file) => {
    // Takes out the app's own pictures first, as NAME would otherwise pick up their file names
    // too.
    const text = readFileSync(`src/${file}`, 'utf8').replace(OWN, '')
    return ROOTS.test(text) ? [...text.matchAll(NAME)].map(([, name]) => name) : []
  })
  const known = Object.keys(DRAWINGS).join('\n')
  // A placeholder fits any text, so `icon-${kind}.png` is known as soon as one listed name begins
  // and ends like it.
  const isKnown = (name: string) => new RegExp(`(^|/)${name.replace(/\$\{[^}]*\}/g, '.*')}$`, 'm').test(known)
  // A search that finds nothing would pass the next check, so this one asks for a fair number of
  // names.
  expect(asked.length).toBeGreaterThan(70)
  expect(asked.filter((name) => !isKnown(name))).toEqual([])
})
