const MODULE = 10
/** White around the code, in modules: scanners need it. */
const QUIET = 4

/** A QR code that says this text, as a picture to show and to save. */
export const drawQrCode = async (text: string) => {
  const { encodeQR } = await import('qr')
  const rows = encodeQR(text, 'raw', { ecc: 'quartile', border: QUIET })
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = rows.length * MODULE
  const pen = canvas.getContext('2d')!
  rows.forEach((row, y) =>
    row.forEach((isDark, x) => {
      pen.fillStyle = isDark ? '#000' : '#fff'
      pen.fillRect(x * MODULE, y * MODULE, MODULE, MODULE)
    }),
  )
  return canvas.toDataURL()
}
