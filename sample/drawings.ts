/*
 * Turns a list of texts and pictures into one SVG, handed back as a base64 data address. Items are
 * drawn in their order, so a later one lies over an earlier one. Texts are broken into lines here,
 * since SVG text doesn't wrap by itself; a picture comes from drawPicture or, when that gives
 * nothing, from the caller's `read`.
 */
import { drawPicture, escape } from './pictures.ts'

/** What the app is told to draw: pictures and texts, each from its upper left corner. */
export interface DrawnItem {
  type: 'text' | 'image'
  x: number
  y: number
  url?: string
  width?: number
  height?: number
  isCircular?: boolean
  text?: string
  fontSize?: number
  fontWeight?: number
  color?: string
  maxWidth?: number
  lineHeight?: number
}

const dataUrl = (type: string, body: string | Buffer) =>
  `data:${type};base64,${Buffer.from(body).toString('base64')}`

const paintText = ({ text = '', x, y, fontSize = 14, maxWidth, lineHeight, ...style }: DrawnItem) => {
  const { color, fontWeight = 400 } = style
  // Takes each sign to be as wide as the font size: 100 wide at size 14 gives 7 signs a line.
  // Without maxWidth the text isn't broken for its length.
  const most = maxWidth ? Math.floor(maxWidth / fontSize) : text.length
  // At least 1, as an empty text or a very narrow width would give {1,0}, which is no valid
  // pattern. The u flag keeps an emoji of two code units from being cut in half.
  const lines = text.match(new RegExp(`.{1,${most || 1}}`, 'gu')) ?? []
  // SVG places text by its baseline, hence the 0.9: y 10 at size 20 puts the first line at 28 and
  // the next, 1.5 sizes on, at 58.
  const rows = lines.map(
    (line, row) =>
      `<tspan x="${x}" y="${y + fontSize * 0.9 + row * (lineHeight ?? fontSize * 1.5)}">${escape(line)}</tspan>`,
  )
  return `<text font-size="${fontSize}" font-weight="${fontWeight}" fill="${color}">${rows.join('')}</text>`
}

/** The same as one picture, for pages that draw nothing themselves; it can't fetch others: `read` gives their data. */
export const paint = (width: number, height: number, items: DrawnItem[], read: (url: string) => string) => {
  const parts = items.map((item) => {
    if (item.type === 'text') return paintText(item)
    const { url = '', x, y, isCircular } = item
    // The base is there for relative addresses, which URL would refuse without one.
    const drawing = drawPicture(new URL(url, 'http://localhost'))
    const href = escape(drawing ? dataUrl('image/svg+xml', drawing) : read(url))
    const shape = isCircular ? ' style="clip-path:circle(50%)"' : ''
    return `<image href="${href}" x="${x}" y="${y}" width="${item.width}" height="${item.height}" preserveAspectRatio="xMidYMid slice"${shape}/>`
  })
  const font = `font-family="PingFang SC,Noto Sans CJK SC,sans-serif"`
  // Twice the size over the same viewBox: items keep their coordinates while the picture has
  // double the pixels.
  return dataUrl(
    'image/svg+xml',
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width * 2}" height="${height * 2}" viewBox="0 0 ${width} ${height}"><g ${font}>${parts.join('')}</g></svg>`,
  )
}
