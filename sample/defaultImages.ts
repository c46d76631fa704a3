/** The back end's own pictures, which the app asks for by number. */
const MOTIFS: Record<string, string> = {
  '10.png': '📋',
  '11.png': '🛍️',
  '12.png': '🗂️',
  '13.png': '📮',
  '14.png': '🎟️',
  '18.png': '🛠️',
  '85.png': '🙂',
  '90.png': '💬',
}

/**
 * The motif goes into the markup as it stands, so it must not hold signs such as < or &.
 */
const empty = (
  motif: string,
) => `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 400 400">
<ellipse cx="200" cy="318" rx="118" ry="16" fill="#e6e8ec"/><circle cx="200" cy="192" r="112" fill="#eef0f3"/>
<text x="200" y="200" font-size="112" text-anchor="middle" dominant-baseline="central">${motif}</text></svg>`

/**
 * White ring and white text without a ground: it shows only on top of something darker.
 */
const soldOut = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200">
<circle cx="100" cy="100" r="88" fill="none" stroke="#fff" stroke-width="6"/>
<text x="100" y="104" font-size="44" font-weight="700" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" fill="#fff" text-anchor="middle" dominant-baseline="central" transform="rotate(-16 100 100)">已售罄</text></svg>`

/**
 * Shared by label and advert. It centres a text on its x and y, so these give the middle of the
 * words and not their corner.
 */
const FONT =
  'font-family="PingFang SC,Noto Sans CJK SC,sans-serif" text-anchor="middle" dominant-baseline="central"'

/** A word on a ground of its own. */
const label = (
  text: string,
  [width, height]: [number, number],
  ground: string,
  ink: string,
  radius = height / 2,
) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><rect width="${width}" height="${height}" rx="${radius}" fill="${ground}"/>
<text x="${width / 2}" y="${height / 2 + 1}" font-size="${height * 0.5}" ${FONT} fill="${ink}">${text}</text></svg>`

/**
 * Drawn in strokes only; the fill is none, so whatever lies behind shows through.
 */
const pencil = `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64" fill="none" stroke="#8a8f97" stroke-width="4" stroke-linejoin="round"><circle cx="32" cy="32" r="28"/><path d="m22 42 2-9 15-15 7 7-15 15z"/></svg>`

/** The ground of an opening advert, with its button where the app takes the tap. */
const advert = (title: string, action: string, [top, height, inset]: [number, number, number]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="580" height="720" viewBox="0 0 580 720"><rect width="580" height="720" rx="36" fill="#f6553d"/>
<text x="290" y="150" font-size="64" font-weight="700" ${FONT} fill="#fff">${title}</text><rect x="${inset}" y="${top}" width="${580 - 2 * inset}" height="${height}" rx="${height / 2}" fill="#fae373"/>
<text x="290" y="${top + height / 2}" font-size="40" ${FONT} fill="#a3301f">${action}</text></svg>`

/**
 * Functions, so that a drawing is made only when its name is asked for. A label takes its width
 * and height, and its corners are half the height unless a last number says otherwise: 48 by 48
 * gives a radius of 24, a full circle. An advert takes top, height and inset of its button: an
 * inset of 87 leaves 580 - 2 * 87 = 406 for its width.
 */
const DRAWINGS: Record<string, () => string> = {
  '46.png': () => label('', [600, 1400], '#f6553d', '#fff', 24),
  '52.png': () => advert('幸运抽奖', '去抽奖', [497, 86, 87]),
  '53.png': () => advert('限时好物', '马上抢', [554, 108, 29]),
  '86.png': () => soldOut,
  '92.png': () => label('抢', [48, 48], '#f5333f', '#fff'),
  'member_user_index.png': () => label('会员', [120, 40], '#35322c', '#f7dfb0'),
  'member_user_goods.png': () => label('会员专享', [750, 100], '#35322c', '#f7dfb0', 0),
  'zengpin.png': () => label('赠品', [120, 60], '#f5333f', '#fff', 12),
  'icon-edit-circle.png': () => pencil,
  'img-sms.png': () => empty('💬'),
}

/**
 * An unknown name still gets a valid picture, one that shows nothing.
 */
const NOTHING = '<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>'

/**
 * Looks in DRAWINGS first, so a name that stood in both lists would get its own drawing and not
 * the motif.
 */
export const drawDefaultImage = (name: string) => {
  // Asks for own keys only: a name like "constructor" would otherwise find what each object
  // inherits.
  if (Object.hasOwn(DRAWINGS, name)) return DRAWINGS[name]()
  return Object.hasOwn(MOTIFS, name) ? empty(MOTIFS[name]) : NOTHING
}
