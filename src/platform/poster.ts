/** Draws pictures and texts onto a canvas and gives the result as a picture. */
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
  /** Widest line. */
  w?: number
  baseline?: CanvasTextBaseline
  /** Wrapped, and cut after `clamp` lines; the first line stands one `lineHeight` below `y`. */
  multiple?: boolean
  clamp?: number
  lineHeight?: number
  fontSize?: number
  fontWeight?: string | number
  fontFamily?: string
  color?: string
  textAlign?: CanvasTextAlign
  textDecoration?: string
  [style: string]: unknown
}

export interface PosterInput {
  width: number
  height: number
  pics: PosterPicture[]
  texts: PosterText[]
}

const FONT = '"PingFang SC", "Noto Sans SC", "Noto Sans CJK SC", "Microsoft YaHei", sans-serif'

const loadPicture = (src: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    // Without leave of its site a picture would spoil the export.
    if (!/^(data|blob):/.test(src)) image.crossOrigin = 'anonymous'
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error(`image:fail ${src}`))
    image.src = src
  })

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

const drawPicture = (canvas: CanvasRenderingContext2D, picture: PosterPicture, image: HTMLImageElement) => {
  const { x, y, w, h } = picture
  canvas.save()
  roundPath(canvas, picture)
  canvas.clip()
  // Fills its place and keeps its proportions.
  const scale = Math.max(w / image.width, h / image.height)
  const [width, height] = [image.width * scale, image.height * scale]
  canvas.drawImage(image, x + (w - width) / 2, y + (h - height) / 2, width, height)
  canvas.restore()
}

/** The lines of a text no wider than `room`; what is left over after the last one ends in "…". */
export const wrapText = (text: string, room: number, lines: number, measure: (text: string) => number) => {
  const wrapped: string[] = []
  let rest = [...text]
  while (rest.length && wrapped.length < lines) {
    let count = rest.findIndex((_, index) => measure(rest.slice(0, index + 1).join('')) > room)
    if (count < 0) count = rest.length
    wrapped.push(rest.slice(0, Math.max(1, count)).join(''))
    rest = rest.slice(Math.max(1, count))
  }
  if (rest.length && wrapped.length) {
    let last = [...wrapped[wrapped.length - 1]]
    while (last.length && measure(`${last.join('')}…`) > room) last = last.slice(0, -1)
    wrapped[wrapped.length - 1] = `${last.join('')}…`
  }
  return wrapped
}

const drawText = (canvas: CanvasRenderingContext2D, style: PosterText) => {
  const { text, x, y, w, multiple, clamp = 1, fontSize = 28 } = style
  const lineHeight = style.lineHeight ?? fontSize * 1.4
  canvas.font = `${style.fontWeight ?? 400} ${fontSize}px ${style.fontFamily ?? FONT}`
  canvas.fillStyle = style.color ?? '#333'
  canvas.textAlign = style.textAlign ?? 'left'
  canvas.textBaseline = style.baseline ?? 'top'
  const measure = (part: string) => canvas.measureText(part).width
  const lines = w ? wrapText(String(text), w, multiple ? clamp : 1, measure) : [String(text)]
  lines.forEach((line, index) => {
    const top = multiple ? y + (index + 1) * lineHeight : y
    canvas.fillText(line, x, top)
    if (style.textDecoration === 'line-through') canvas.fillRect(x, top + fontSize / 2, measure(line), 2)
  })
}

/** Rejects when a picture can't be had or the browser can't export. */
export const drawPoster = async ({ width, height, pics, texts }: PosterInput) => {
  const wanted = pics.filter(({ src }) => src)
  const images = await Promise.all(wanted.map(({ src }) => loadPicture(src)))
  const sheet = document.createElement('canvas')
  Object.assign(sheet, { width, height })
  const canvas = sheet.getContext('2d')
  if (!canvas) throw new Error('canvas:fail')
  canvas.fillStyle = '#fff'
  canvas.fillRect(0, 0, width, height)
  wanted.forEach((picture, index) => drawPicture(canvas, picture, images[index]))
  texts.forEach((text) => drawText(canvas, text))
  return sheet.toDataURL('image/png')
}
