import { expect, test } from 'vitest'
import { withoutPlace } from './photo'

const PLACE = '+30.2741+120.1551/'

/** With `isLong`, the size stands behind the name in eight bytes. */
const box = (name: string, content: (string | Buffer)[] = [], isLong = false) => {
  const body = Buffer.concat(content.map((part) => Buffer.from(part as string, 'latin1')))
  const head = Buffer.alloc(isLong ? 16 : 8)
  head.writeUInt32BE(isLong ? 1 : 8 + body.length)
  head.write(name, 4, 'latin1')
  if (isLong) head.writeBigUInt64BE(BigInt(16 + body.length), 8)
  return Buffer.concat([head, body])
}

const pictures = box('mdat', ['udta and meta are words in here'])
const apple = box('meta', [
  box('hdlr', ['mdta']),
  box('keys', ['com.apple.quicktime.location.ISO6709']),
  box('ilst', [PLACE]),
])

test.each<[string, Buffer[]]>([
  ['an Android phone', [box('moov', [box('mvhd', ['x']), box('udta', [box('©xyz', [PLACE])])]), pictures]],
  [
    'a track of an older phone',
    [pictures, box('moov', [box('trak', [box('udta', [box('loci', [PLACE])])])])],
  ],
  ['an iPhone', [pictures, box('moov', [box('mvhd', ['x']), apple, box('trak', [apple])])]],
  ['a fragment of a recording', [box('moov'), box('moof', [box('traf', [apple])]), pictures]],
  ['an editing program', [box('moov'), box('uuid', [PLACE]), pictures]],
  ['a very long recording', [box('moov', [box('udta', [PLACE], true)], true), pictures]],
])('a film of %s loses its place, and nothing in it moves', async (_, boxes) => {
  const before = Buffer.concat([box('ftyp', ['isom']), ...boxes])
  const film = await withoutPlace(new Blob([before], { type: 'video/mp4' }))
  const after = Buffer.from(await film!.arrayBuffer())
  expect(after.includes(PLACE)).toBe(false)
  expect([film!.type, after.length]).toEqual(['video/mp4', before.length])
  expect(after.indexOf(pictures)).toBe(before.indexOf(pictures))
  expect(after.indexOf('mvhd')).toBe(before.indexOf('mvhd'))
})
