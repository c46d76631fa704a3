import { Html5QrcodeShim as Decoder } from 'html5-qrcode/esm/code-decoder'
import { BaseLoggger as Log, Html5QrcodeSupportedFormats as Formats } from 'html5-qrcode/esm/core'

const PAUSE = 200
const ALL = Object.values(Formats).filter((format) => typeof format === 'number')

/** Shows what a browser's camera sees and reads the codes in the middle of it. Gives the way to stop. */
export const readCamera = async (video: HTMLVideoElement, see: (text: string, isQrCode: boolean) => void) => {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 } },
  })
  video.srcObject = stream
  const decoder = new Decoder(ALL, true, false, new Log(false))
  const canvas = document.createElement('canvas')
  const read = async () => {
    const { videoWidth: width, videoHeight: height } = video
    const size = Math.min(width, height)
    canvas.width = canvas.height = size
    canvas.getContext('2d')?.drawImage(video, (size - width) / 2, (size - height) / 2)
    const { text, format } = await decoder.decodeAsync(canvas)
    see(text, format?.format === Formats.QR_CODE)
  }
  // Where there is no code, reading fails.
  const timer = setInterval(() => read().catch(() => undefined), PAUSE)
  return () => {
    clearInterval(timer)
    for (const track of stream.getTracks()) track.stop()
  }
}
