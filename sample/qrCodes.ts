import { createRequire } from 'node:module'

const qrcode = createRequire(import.meta.url)('qrcode-generator') as typeof import('qrcode-generator')

/** A QR code of this text, as a picture's address. */
export const qrCode = (text: string) => {
  const code = qrcode(0, 'M')
  code.addData(text)
  code.make()
  return `data:image/svg+xml;base64,${Buffer.from(code.createSvgTag({ cellSize: 8, margin: 16 })).toString('base64')}`
}
