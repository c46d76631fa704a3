import { encodeQR } from 'qr'
import { expect, test, vi } from 'vitest'
import { readCamera } from './cameraReader'

const SIDE = 400

/** What the camera sees, from rows of dark and light squares. */
const picture = (rows: boolean[][], module: number) => {
  const data = new Uint8ClampedArray(SIDE * SIDE * 4).fill(255)
  const [top, left] = [rows.length, rows[0].length].map((count) => (SIDE - count * module) >> 1)
  for (let y = 0; y < SIDE; y++)
    for (let x = 0; x < SIDE; x++)
      if (rows[Math.floor((y - top) / module)]?.[Math.floor((x - left) / module)])
        data.fill(0, (y * SIDE + x) * 4, (y * SIDE + x) * 4 + 3)
  return { width: SIDE, height: SIDE, data }
}

const qrCode = (text: string) => picture(encodeQR(text, 'raw'), 5)

/** The widths of bars and gaps. */
const barCode = (widths: string) => {
  const row = [...widths].flatMap((width, place) => Array<boolean>(Number(width)).fill(place % 2 === 0))
  return picture(Array<boolean[]>(60).fill(row), 3)
}

const WATER = barCode('11131121123122222121411113211111123111141312121331122122111')
const TEA = barCode('11132111123111414113121122211111141114111411311214112221111')

/** What is read from these pictures, shown one after the other. */
const readingsOf = async (pictures: ReturnType<typeof picture>[]) => {
  vi.useFakeTimers()
  const views = pictures.values()
  let shown: unknown
  const pen = { drawImage: () => void (shown = views.next().value), getImageData: () => shown }
  const stream = { active: true, getTracks: () => [{ stop: () => (stream.active = false) }] }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => stream } })
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen as never)
  const see = vi.fn()
  const stop = await readCamera({ videoWidth: SIDE, videoHeight: SIDE } as HTMLVideoElement, see)
  await vi.advanceTimersByTimeAsync(1000)
  stop()
  return see.mock.calls
}

test.each([
  ['a QR code is read at once', [qrCode('订单 12')], [['订单 12', true]]],
  ['a bar code counts once two readings agree', [TEA, WATER, WATER], [['6901234567892', false]]],
])('%s', async (_, pictures, readings) => {
  expect(await readingsOf(pictures)).toEqual(readings)
})
