const MODULE = 10
/** White around the code, in modules: scanners need it. */
const QUIET = 4

/** A QR code that says this text, as a picture to show and to save. */
export const drawQrCode = async (text: string) => {
  const { default: qrcode } = await import('qrcode-generator')
  qrcode.stringToBytes = (words) => [...new TextEncoder().encode(words)]
  const code = qrcode(0, 'Q')
  code.addData(text)
  code.make()
  const count = code.getModuleCount()
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = (count + 2 * QUIET) * MODULE
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.translate(QUIET * MODULE, QUIET * MODULE)
  code.renderTo2dContext(pen, MODULE)
  return canvas.toDataURL()
}
