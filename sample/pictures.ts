/** Pictures are drawn on request, so that the sample shop needs nothing from outside. */
export interface PictureStyle {
  /** Hue of the background, 0 to 360. */
  tone?: number
  width?: number
  height?: number
  /** Written below or beside the motif. */
  text?: string
  /** Motif and text beside each other, for wide pictures. */
  banner?: boolean
}

const ROOT = '/sample/picture'

/** The address of a picture with this motif: one or a few emoji. */
export const picture = (motif: string, style: PictureStyle = {}) => {
  const query = new URLSearchParams({ motif })
  for (const [key, value] of Object.entries(style)) query.set(key, String(value))
  return `${ROOT}?${query}`
}

const escape = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Draws what `picture` asked for; nothing for any other address. */
export const drawPicture = (address: URL) => {
  if (address.pathname !== ROOT) return undefined
  const read = (key: string, fallback: number) => Number(address.searchParams.get(key)) || fallback
  const motif = escape(address.searchParams.get('motif') ?? '')
  const text = escape(address.searchParams.get('text') ?? '')
  const isBanner = address.searchParams.get('banner') === 'true'
  const [tone, width, height] = [read('tone', 30), read('width', 750), read('height', 750)]
  const short = Math.min(width, height)
  const count = [...new Intl.Segmenter().segment(address.searchParams.get('motif') ?? '')].length || 1
  const size = Math.min(short * 0.52, (width * (isBanner ? 0.4 : 0.72)) / count)
  const [x, y] = isBanner ? [width * 0.74, height * 0.54] : [width / 2, height * (text ? 0.45 : 0.53)]
  const words = isBanner
    ? `<text x="${width * 0.07}" y="${height * (height > 400 ? 0.84 : 0.56)}" font-size="${short * 0.14}" class="words">${text}</text>`
    : `<text x="${width / 2}" y="${height * 0.87}" font-size="${short * 0.08}" text-anchor="middle" class="words">${text}</text>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="hsl(${tone} 85% 93%)"/><stop offset="1" stop-color="hsl(${(tone + 24) % 360} 72% 80%)"/></linearGradient></defs>
<style>.words{font-family:'PingFang SC','Noto Sans CJK SC','Noto Sans SC',sans-serif;font-weight:700;fill:hsl(${tone} 50% 26%)}</style>
<rect width="100%" height="100%" fill="url(#g)"/>
<circle cx="${x}" cy="${y - size * 0.06}" r="${size * 0.72}" fill="#fff" opacity=".45"/>
<ellipse cx="${x}" cy="${y + size * 0.52}" rx="${size * 0.42 * count ** 0.7}" ry="${size * 0.07}" opacity=".12"/>
<text x="${x}" y="${y}" font-size="${size}" text-anchor="middle" dominant-baseline="central" font-family="Apple Color Emoji,Segoe UI Emoji,Noto Color Emoji">${motif}</text>
${text ? words : ''}</svg>`
}

/** A quiet map for picking a point: streets, a canal and a park, the same everywhere. */
export const drawTile = ({ pathname, searchParams }: URL) => {
  if (pathname !== '/sample/tile') return undefined
  const [x, y] = [Number(searchParams.get('x')) || 0, Number(searchParams.get('y')) || 0]
  const park = (x + y) % 3 ? '' : '<rect x="34" y="150" width="92" height="78" rx="10" fill="#d5ecd0"/>'
  const water =
    x % 4 ? '' : '<path d="M196 0c-14 80 18 170 0 256" stroke="#bfdff2" stroke-width="26" fill="none"/>'
  return `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><rect width="256" height="256" fill="#f3f1ec"/>
${park}${water}<path d="M0 128h256M152 0v256" stroke="#fff" stroke-width="16"/><path d="M0 40h152M70 0v128M152 200h104" stroke="#fff" stroke-width="8"/></svg>`
}
