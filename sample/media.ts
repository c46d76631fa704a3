import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'

const RATE = 8000
const NOTES = [523, 587, 659, 784, 880, 784, 659, 587]
const NOTE = 0.4

/** A few bars on five notes, as a sound file. */
const playSound = () => {
  const count = Math.round(NOTES.length * NOTE * RATE)
  const file = Buffer.alloc(44 + count * 2)
  file.write('RIFF')
  file.writeUInt32LE(36 + count * 2, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(RATE, 24)
  file.writeUInt32LE(RATE * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(count * 2, 40)
  for (let index = 0; index < count; index += 1) {
    const moment = index / RATE
    const sinceNote = moment % NOTE
    const pitch = NOTES[Math.floor(moment / NOTE)]
    const wave =
      Math.sin(2 * Math.PI * pitch * moment) * Math.exp(-5 * sinceNote) * Math.min(1, sinceNote * 200)
    file.writeInt16LE(Math.round(wave * 9000), 44 + index * 2)
  }
  return file
}

const FILES: Record<string, [type: string, read: () => Buffer]> = {
  '/sample/sound.wav': ['audio/wav', playSound],
  '/sample/video.mp4': ['video/mp4', () => readFileSync(new URL('./media/lake.mp4', import.meta.url))],
}

const bodies = new Map<string, Buffer>()

/** A sound or a film of the sample shop; nothing for any other address. */
export const playMedia = ({ pathname }: URL): { type: string; body: Buffer } | undefined => {
  if (!Object.hasOwn(FILES, pathname)) return undefined
  const [type, read] = FILES[pathname]
  const body = bodies.get(pathname) ?? read()
  bodies.set(pathname, body)
  return { type, body }
}

/** First and last byte that a player asks for; nothing when it wants everything, false when there are none there. */
export const readRange = (header: string | undefined, size: number): [number, number] | false | undefined => {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? []
  if (!from && !to) return undefined
  const first = from ? Number(from) : Math.max(0, size - Number(to))
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1
  return first <= last && first < size && [first, last]
}

/** Players move to another place by asking for the bytes from there on. */
export const sendMedia = (request: IncomingMessage, response: ServerResponse, type: string, body: Buffer) => {
  response.setHeader('content-type', type)
  response.setHeader('accept-ranges', 'bytes')
  const range = readRange(request.headers.range, body.length)
  if (range === undefined) return response.end(body)
  response.setHeader('content-range', `bytes ${range ? range.join('-') : '*'}/${body.length}`)
  response.statusCode = range ? 206 : 416
  response.end(range ? body.subarray(range[0], range[1] + 1) : undefined)
}
