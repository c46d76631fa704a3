import { encodeQR } from 'qr'

/** A QR code of this text, as a picture's address. */
export const qrCode = (text: string) => {
  const paper = '<path fill="#fff" d="M0 0h360v360H0z"/>'
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="360" height="360">${paper}${encodeQR(text, 'svg')}</svg>`
  return `data:image/svg+xml;base64,${Buffer.from(drawing).toString('base64')}`
}
