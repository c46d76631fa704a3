import { loadImage } from './photo'
import { fetchPicture } from './pictureFile'

export interface PosterPicture {
  src: string
  x: number
  y: number
  w: number
  h: number
  /** Corner radius. */
  r?: number
}

export interface PosterText {
  text: string
  x: number
  y: number
  /** How wide a line may be, where the text is wrapped or cut. */
  w?: number
  baseline?: CanvasTextBaseline
  /** May have several lines; the first one stands one `lineHeight` below `y`. */
  multiple?: boolean
  /** How many lines at most; "…" stands for the rest. */
  clamp?: number
  lineHeight?: number
  fontSize?: number
  fontWeight?: string | number
  fontFamily?: string
  color?: string
  textAlign?: CanvasTextAlign
  textDecoration?: string
  /** In degrees, around (`x`, `y`). */
  rotate?: number
  [style: string]: unknown
}

export interface PosterInput {
  width: number
  height: number
  pics: PosterPicture[]
  texts: PosterText[]
}

const FONT = '"PingFang SC", "Noto Sans SC", "Noto Sans CJK SC", "Microsoft YaHei", sans-serif'

/** In pixels. Posters should be sharp on good screens, but phones can draw only so many dots. */
const SHARP_WIDTH = 1200
const MOST_DOTS = 16_000_000

/** Round pictures are portraits: without one a poster still serves, but not without the goods or the QR code. */
const isPortrait = ({ w, h, r = 0 }: PosterPicture) => r >= Math.min(w, h) / 2

const loadPictures = (pictures: PosterPicture[]) =>
  Promise.all(
    pictures.map((picture) =>
      fetchPicture(picture.src)
        .then(loadImage)
        .catch((error) => {
          if (!isPortrait(picture)) throw error
          return null
        }),
    ),
  )

const roundPath = (canvas: CanvasRenderingContext2D, { x, y, w, h, r = 0 }: PosterPicture) => {
  const radius = Math.min(r, w / 2, h / 2)
  canvas.beginPath()
  canvas.moveTo(x + radius, y)
  canvas.arcTo(x + w, y, x + w, y + h, radius)
  canvas.arcTo(x + w, y + h, x, y + h, radius)
  canvas.arcTo(x, y + h, x, y, radius)
  canvas.arcTo(x, y, x + w, y, radius)
  canvas.closePath()
}

const drawPicture = (
  canvas: CanvasRenderingContext2D,
  picture: PosterPicture,
  image: HTMLImageElement | null,
) => {
  const { x, y, w, h } = picture
  roundPath(canvas, picture)
  if (!image) {
    canvas.fillStyle = '#eef0f2'
    return canvas.fill()
  }
  canvas.save()
  canvas.clip()
  // As `object-fit: cover` does.
  const scale = Math.max(w / image.width, h / image.height)
  const [width, height] = [image.width * scale, image.height * scale]
  canvas.drawImage(image, x + (w - width) / 2, y + (h - height) / 2, width, height)
  canvas.restore()
}

const isWord = (sign = '') => /[\w.%]/.test(sign)
const isClosing = (sign = '') => /[,.!?;:)，。！？；：、）》」』”’…]/.test(sign)

/** Breaks no word or number, and begins no line with a closing sign. */
const endOfLine = (signs: string[], full: number) => {
  let end = full
  while (end > 0 && ((isWord(signs[end - 1]) && isWord(signs[end])) || isClosing(signs[end]))) end -= 1
  return end || full
}

export const wrapText = (text: string, room: number, lines: number, measure: (text: string) => number) => {
  const wrapped: string[] = []
  let rest = [...text]
  while (rest.length && wrapped.length < lines) {
    const over = rest.findIndex((_, index) => measure(rest.slice(0, index + 1).join('')) > room)
    const full = over < 0 ? rest.length : Math.max(1, over)
    const count = full < rest.length && wrapped.length < lines - 1 ? endOfLine(rest, full) : full
    wrapped.push(rest.slice(0, count).join(''))
    rest = [...rest.slice(count).join('').trimStart()]
  }
  if (rest.length && wrapped.length) {
    let last = [...wrapped[wrapped.length - 1]]
    while (last.length && measure(`${last.join('')}…`) > room) last = last.slice(0, -1)
    wrapped[wrapped.length - 1] = `${last.join('')}…`
  }
  return wrapped
}

const drawText = (canvas: CanvasRenderingContext2D, style: PosterText) => {
  const { text, x, y, w, multiple, clamp, fontSize = 28, textAlign = 'left' } = style
  const lineHeight = style.lineHeight ?? fontSize * 1.4
  canvas.save()
  canvas.translate(x, y)
  canvas.rotate(((style.rotate ?? 0) * Math.PI) / 180)
  canvas.font = `${style.fontWeight ?? 400} ${fontSize}px ${style.fontFamily ?? FONT}`
  canvas.fillStyle = style.color ?? '#333'
  canvas.textAlign = textAlign
  canvas.textBaseline = style.baseline ?? 'top'
  const measure = (part: string) => canvas.measureText(part).width
  const lines = w && clamp ? wrapText(text, w, clamp, measure) : [text]
  lines.forEach((line, index) => {
    const top = multiple ? (index + 1) * lineHeight : 0
    canvas.fillText(line, 0, top)
    if (style.textDecoration !== 'line-through') return
    const width = measure(line)
    const left = textAlign === 'center' ? -width / 2 : textAlign === 'right' ? -width : 0
    canvas.fillRect(left, top + fontSize / 2, width, fontSize / 14)
  })
  canvas.restore()
}

/** Gives the poster as a data URL. */
export const drawPoster = async ({ width, height, pics, texts }: PosterInput) => {
  const wanted = pics.filter(({ src }) => src)
  const images = await loadPictures(wanted)
  const scale = Math.min(SHARP_WIDTH / width, Math.sqrt(MOST_DOTS / (width * height)))
  const sheet = document.createElement('canvas')
  Object.assign(sheet, { width: Math.round(width * scale), height: Math.round(height * scale) })
  const canvas = sheet.getContext('2d')
  if (!canvas) throw new Error('canvas:fail')
  canvas.scale(scale, scale)
  canvas.fillStyle = '#fff'
  canvas.fillRect(0, 0, width, height)
  wanted.forEach((picture, index) => drawPicture(canvas, picture, images[index]))
  texts.forEach((text) => drawText(canvas, text))
  const poster = sheet.toDataURL('image/jpeg', 0.92)
  if (!poster.startsWith('data:image')) throw new Error('canvas:fail')
  return poster
}
