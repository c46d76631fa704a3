/** What the sample shop shows in place of its operator's own pictures; `defaultImages.ts` tells which. */
import { CARD_NAMES } from './records/membership.ts'

/** Line drawings for pages with nothing to show, all in one hand: outlines, and one warm detail each. */
const LINES: Record<string, [outline: string, detail: string]> = {
  orders: [
    '<path d="M130 96h140v214l-23-15-24 15-23-15-23 15-24-15-23 15z"/>',
    '<path d="M160 146h80M160 184h80M160 222h44"/>',
  ],
  goods: [
    '<path d="M118 158h164l16 148H102z"/><path d="M160 186v-46a40 40 0 0 1 80 0v46"/>',
    '<path d="M172 246c16 16 40 16 56 0"/>',
  ],
  records: [
    '<path d="M96 134h74l20 24h114v146H96z"/><path d="M96 196h208"/>',
    '<path d="M160 238h80M160 268h48"/>',
  ],
  addresses: [
    '<path d="M200 92c-44 0-76 32-76 74 0 54 76 126 76 126s76-72 76-126c0-42-32-74-76-74z"/>',
    '<circle cx="200" cy="166" r="26"/>',
  ],
  coupons: [
    '<path d="M92 140h216v42a24 24 0 0 0 0 48v42H92v-42a24 24 0 0 0 0-48z"/>',
    '<path d="M232 160v18M232 197v18M232 234v18M134 190h58M134 222h36"/>',
  ],
  shop: [
    '<path d="M114 180v126h172V180M102 180l20-66h156l20 66z"/><path d="M150 180v10a24 24 0 0 1-48 0v-10M200 180v10a25 25 0 0 1-50 0M250 180v10a25 25 0 0 1-50 0M298 180v10a24 24 0 0 1-48 0"/>',
    '<path d="M176 306v-56h48v56"/>',
  ],
  waiting: [
    '<path d="M138 108h124M138 296h124M152 108v36c0 30 48 44 48 58s-48 28-48 58v36h96v-36c0-30-48-44-48-58s48-28 48-58v-36z"/>',
    '<path d="M170 280c12-22 48-22 60 0M176 152c14 8 34 8 48 0"/>',
  ],
  messages: [
    '<path d="M104 116h192v136H196l-44 42v-42h-48z"/>',
    '<path d="M152 184h.1M200 184h.1M248 184h.1" stroke-width="16"/>',
  ],
}

/**
 * Looks up the pair for `name` and lays it on a grey disc with a shadow: the outline is filled
 * white, so it hides the disc behind it, and the detail is stroked over it with no fill. Stroke
 * width and round ends sit on the root and are inherited by both. `LINES` is typed with string
 * keys, so the compiler doesn't catch a name that has no entry; taking the pair apart would then
 * throw. Paths such as `h.1` are dots: the round ends of a line with almost no length.
 */
export const nothing = (name: keyof typeof LINES) => {
  const [outline, detail] = LINES[name]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 400 400" stroke-width="7" stroke-linecap="round" stroke-linejoin="round">
<circle cx="200" cy="200" r="136" fill="#f0f2f5"/><ellipse cx="200" cy="322" rx="104" ry="10" fill="#dfe3e9"/>
<g fill="#fff" stroke="#aeb6c2">${outline}</g><g fill="none" stroke="#ff9272">${detail}</g>
<path d="M72 128v24M60 140h24M330 86v20M320 96h20M344 246h.1M62 236h.1" stroke="#cfd5dd"/></svg>`
}

/** Whoever has no picture of their own. */
export const somebody = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200"><rect width="200" height="200" fill="#e6eaf0"/><circle cx="100" cy="78" r="36" fill="#b4bdca"/><path d="M30 200c4-48 32-70 70-70s66 22 70 70z" fill="#b4bdca"/></svg>`

/**
 * White strokes and text with no ground, so it shows only when laid over something darker. Ring
 * and words share the centre 100 100, and the words are turned 16 degrees anticlockwise about that
 * point. The font list is written out because this string is built while the module loads, before
 * `FONT` below has a value.
 */
export const soldOut = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200">
<circle cx="100" cy="100" r="88" fill="none" stroke="#fff" stroke-width="6"/>
<text x="100" y="104" font-size="44" font-weight="700" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" fill="#fff" text-anchor="middle" dominant-baseline="central" transform="rotate(-16 100 100)">已售罄</text></svg>`

/** Where a voucher is torn off. */
export const tearLine = `<svg xmlns="http://www.w3.org/2000/svg" width="710" height="40" viewBox="0 0 710 40"><path d="M36 20h638" stroke="#dfe3e9" stroke-width="3" stroke-dasharray="10 8"/><g fill="#f4f5f7"><circle cy="20" r="16"/><circle cx="710" cy="20" r="16"/></g></svg>`

/**
 * Attributes to paste into a `<text>` tag. The two anchors make `x` and `y` the middle of the
 * words instead of their left end and baseline, so callers can place text by the centre of a
 * shape. A tag that uses this must not set the same attributes again, since XML allows each only
 * once. It has to stay above `cut`, which reads it while the module loads.
 */
export const FONT =
  'font-family="PingFang SC,Noto Sans CJK SC,sans-serif" text-anchor="middle" dominant-baseline="central"'

/** A word on a ground of its own. */
export const label = (
  text: string,
  [width, height]: [number, number],
  ground: string,
  ink: string,
  radius = height / 2,
) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><rect width="${width}" height="${height}" rx="${radius}" fill="${ground}"/>
<text x="${width / 2}" y="${height / 2 + 1}" font-size="${height * 0.5}" ${FONT} fill="${ink}">${text}</text></svg>`

/** How something ended: a sign on a disc of its colour. */
export const outcome = (color: string, sign: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 240 240"><circle cx="120" cy="120" r="112" fill="${color}" opacity=".14"/><circle cx="120" cy="120" r="80" fill="${color}"/><path d="${sign}" fill="none" stroke="#fff" stroke-width="16" stroke-linecap="round" stroke-linejoin="round"/></svg>`
/**
 * Path data for the `sign` of `outcome`, in that picture's 240 by 240 box. The steps after `m` are
 * relative: from 84 122 to 110 148, then up to 158 96, which stays inside the inner disc of radius
 * 80 round 120 120. `outcome` strokes the sign and doesn't fill it, so another sign should be
 * drawn as lines too.
 */
export const CHECK = 'm84 122 26 26 48-52'

/** Three people who belong together. */
export const neighbours = `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="8 10 80 80" fill="none" stroke="#1f2328" stroke-width="5" stroke-linecap="round"><circle cx="48" cy="34" r="13"/><path d="M24 76c0-15 10-24 24-24s24 9 24 24"/><path d="M22 30a9 9 0 1 0 4 16M10 66c0-8 3-13 9-16M74 30a9 9 0 1 1-4 16M86 66c0-8-3-13-9-16"/></svg>`

/**
 * Drawn in white strokes on nothing, so it needs a coloured ground behind it.
 */
export const bin = `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"><path d="M12 18h40M25 18v-6h14v6M17 18l3 34h24l3-34M27 28v14M37 28v14"/></svg>`

/**
 * Ring and pencil inherit the grey stroke and the empty fill from the root. The ring's radius of
 * 28 plus half its stroke reaches 30, which leaves 2 units to the edge of the box.
 */
export const pencil = `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64" fill="none" stroke="#8a8f97" stroke-width="4" stroke-linejoin="round"><circle cx="32" cy="32" r="28"/><path d="m22 42 2-9 15-15 7 7-15 15z"/></svg>`

/**
 * The root's `fill="none"` matters for the tick: an open path is otherwise filled as if closed,
 * which would show a dark triangle. The disc sets its own fill.
 */
export const done = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200" fill="none"><circle cx="100" cy="100" r="84" fill="#2fae6b"/><path d="m62 102 27 27 50-54" stroke="#fff" stroke-width="14" stroke-linecap="round" stroke-linejoin="round"/></svg>`

/** A knife over a price. */
export const cut = `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 240 240"><circle cx="120" cy="120" r="112" fill="#ffe3d8"/>
<path d="M52 122 118 56h66v66l-66 66z" fill="#ff7a52"/><circle cx="160" cy="80" r="10" fill="#fff"/><text x="118" y="124" font-size="56" font-weight="700" ${FONT} fill="#fff">¥</text>
<path d="M66 172 178 96c20 22 14 44-8 56l-28 14-18-6-26 28z" fill="#e8ecf1" stroke="#aeb6c2" stroke-width="3"/><path d="m112 164 18 8-12 14 34 26-14 14-46-36z" fill="#7a4a22"/></svg>`

/** The ground of an opening advert, with its button where the app takes the tap. */
export const advert = (title: string, action: string, [top, height, inset]: [number, number, number]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="580" height="720" viewBox="0 0 580 720"><rect width="580" height="720" rx="36" fill="#f6553d"/>
<text x="290" y="150" font-size="64" font-weight="700" ${FONT} fill="#fff">${title}</text><rect x="${inset}" y="${top}" width="${580 - 2 * inset}" height="${height}" rx="${height / 2}" fill="#fae373"/>
<text x="290" y="${top + height / 2}" font-size="40" ${FONT} fill="#a3301f">${action}</text></svg>`

/** A wide or high ground that runs from one colour into another, with soft light. */
export const ground = ([width, height]: [number, number], from: string, to: string, words = '', slant = 1) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><defs><linearGradient id="g" x1="0" y1="0" x2="${slant}" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>
<rect width="${width}" height="${height}" fill="url(#g)"/><g fill="#fff" opacity=".1"><circle cx="${width * 0.9}" cy="${height * 0.1}" r="${width * 0.3}"/><circle cx="${width * 0.06}" cy="${height * 0.82}" r="${width * 0.22}"/></g>${words}</svg>`

/** What invites friends: a promise above, and room for the button below. */
export const invitation = (from: string, to: string, title: string, lines: string[]) =>
  ground(
    [750, 1500],
    from,
    to,
    `<text x="375" y="390" font-size="76" font-weight="700" ${FONT} fill="#fff">${title}</text>
<rect x="90" y="520" width="570" height="${lines.length * 130 + 60}" rx="40" fill="#fff" opacity=".94"/>
${lines.map((line, row) => `<text x="375" y="${615 + row * 130}" font-size="38" ${FONT} fill="#4a3a30">${line}</text>`).join('')}`,
  )

/**
 * Gives two `<text>` elements and no `<svg>` round them, so the result is no picture by itself; it
 * has the form that `ground` takes as `words`. Both lines are centred on 375, the middle of a
 * ground 750 wide. The strings go into the markup as they are, so `&` and `<` must arrive already
 * escaped.
 */
export const bannerWords = (title: string, line: string) =>
  `<text x="375" y="150" font-size="76" font-weight="700" ${FONT} fill="#fff">${title}</text>
<text x="375" y="232" font-size="32" ${FONT} fill="#fff">${line}</text>`

/**
 * Each pair is the sign inside a circle and the name under it; the order here is the order from
 * left to right. `perks` has room for four: a fifth would be centred at 745, beyond its width of
 * 690.
 */
const PERKS = [
  ['价', '会员价'],
  ['券', '专享券'],
  ['礼', '生日礼'],
  ['服', '专属客服'],
]

/**
 * Spaces the perks 160 apart from 105, giving centres at 105, 265, 425 and 585, with 105 left over
 * on the right as on the left. The pieces are joined with an empty string because an array put
 * straight into the template would bring commas along. `ground` draws them last, over its gradient
 * and light.
 */
export const perks = () =>
  ground(
    [690, 260],
    '#fffaf0',
    '#f9e6c4',
    PERKS.map(
      ([sign, name], place) =>
        `<circle cx="${105 + place * 160}" cy="104" r="46" fill="#35322c"/><text x="${105 + place * 160}" y="105" font-size="40" ${FONT} fill="#f7dfb0">${sign}</text><text x="${105 + place * 160}" y="190" font-size="28" ${FONT} fill="#5a4314">${name}</text>`,
    ).join(''),
  )

/** Each kind of the travel card has a picture for its tab, and another for when it is chosen. */
export const tiers = Object.fromEntries(
  CARD_NAMES.flatMap((name, place) => [
    [`vip${place + 1}.png`, () => label(name, [200, 96], '#353845', '#aeb3c2', 20)],
    [`vip${place + 1}-a.png`, () => label(name, [200, 96], '#f2d0a5', '#3a3d48', 20)],
  ]),
)

/** Lies under two tabs, the one at `chosen` raised. */
export const tabs = (chosen: 'left' | 'right') =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="700" height="100" viewBox="0 0 700 100"><g${chosen === 'left' ? '' : ' transform="matrix(-1 0 0 1 700 0)"'}>
<path d="M0 100V40q0-24 24-24h652q24 0 24 24v60z" fill="#eef0f3"/><path d="M0 100V24Q0 0 24 0h300c34 0 34 100 76 100z" fill="#fff"/></g></svg>`

/**
 * Everything is symmetrical about 32 32. The four ticks run from 6 to 18 units off the box's edge
 * and so cross the ring, whose line lies 14 units in. The dot has a fill of its own, since the
 * root sets none.
 */
export const crosshair = `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64" fill="none" stroke="#51565e" stroke-width="4" stroke-linecap="round"><circle cx="32" cy="32" r="18"/><path d="M32 6v12M32 46v12M6 32h12M46 32h12"/><circle cx="32" cy="32" r="5" fill="#51565e"/></svg>`

/** Nothing but what is drawn: the app's own colours show through. */
const veil = ([width, height]: [number, number], shapes: string, fit = 'xMidYMid') =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="${fit}">${shapes}</svg>`

/** Hills in the colour that lies below; they fade into it. */
export const hills = veil(
  [750, 420],
  `<defs><linearGradient id="h" x1="0" y1="150" x2="0" y2="420" gradientUnits="userSpaceOnUse"><stop stop-color="#fff" stop-opacity=".7"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>
<g fill="url(#h)"><circle cx="600" cy="120" r="44"/><path d="M0 330C90 190 170 210 260 290 340 200 430 190 520 280c70-60 150-70 230-10v150H0z"/><path d="M0 366c130-60 240-50 370-14 130-40 260-40 380 0v68H0z"/></g>`,
)

/** Paper that rains on whoever has won something. */
export const confetti = veil(
  [520, 520],
  Array.from({ length: 26 }, (_, piece) => {
    // An angle in radians, about 137.5 degrees further for each piece, so that pieces next to each
    // other in order land far apart and the 26 spread round the whole circle. Nothing is random:
    // the picture is the same on every load.
    const turn = piece * 2.4
    // Four rings, at 190, 212, 234 and 256 from the centre. The middle stays free for what is
    // shown there, and the outermost ring comes within 4 units of the edge at 260, where a piece
    // may be cut.
    const away = 190 + (piece % 4) * 22
    // Turns angle and distance into a point round the centre 260 260. Piece 0 lands at 450 260;
    // piece 1, with angle 2.4 and distance 212, at 104 403.
    const [x, y] = [260 + away * Math.cos(turn), 260 + away * Math.sin(turn)].map(Math.round)
    // The same remainder picks ring and colour, so each ring has a single colour. The remainder
    // must not outgrow this list, or the fill would read `undefined`.
    const color = ['#ff9272', '#ffc94d', '#8ccfa9', '#9db8f2'][piece % 4]
    // The tilt turns about the piece's own corner; without `x` and `y` in `rotate`, it would swing
    // round the picture's origin and leave its ring. Angles beyond 360 simply go round again:
    // piece 8 gets 376, which looks like 16.
    return `<rect x="${x}" y="${y}" width="16" height="7" rx="2" fill="${color}" opacity=".6" transform="rotate(${piece * 47} ${x} ${y})"/>`
  }).join(''),
)

/** Light that falls from above, and fades. */
export const rays = ([width, height]: [number, number]) => {
  // Twelve beams, one every 30 degrees, go all the way round a source that lies centred, a quarter
  // of the height down. Each becomes a closed triangle, and all of them are joined into one path
  // so that a single gradient covers them.
  const beams = Array.from({ length: 12 }, (_, beam) => {
    // The two edges of a beam, 13 degrees apart, which leaves a gap of 17 before the next. Beam 3
    // runs from 90 to 103 degrees; as y grows downwards in SVG, 90 points straight down.
    const [left, right] = [beam * 30, beam * 30 + 13].map((angle) => {
      // `Math.cos` and `Math.sin` take radians.
      const turn = (angle * Math.PI) / 180
      // A point one full height away from the source, written as path coordinates. In a 400 by 400
      // picture the source is at 200 100, and 90 degrees gives `200 500`, below the lower edge.
      // The far end of a beam is never seen, because the light has faded out before it.
      return `${Math.round(width / 2 + height * Math.cos(turn))} ${Math.round(height / 4 + height * Math.sin(turn))}`
    })
    // Starts with an absolute `M`, so the triangles can be strung together without a separator.
    return `M${width / 2} ${height / 4}L${left} ${right}z`
  }).join('')
  // `userSpaceOnUse` makes the gradient count in the picture's own units, which puts its centre
  // exactly on the source of the beams; by default it would be measured against the box round the
  // path. The light is gone at 0.7 of the height, just short of the lower edge, which is 0.75
  // below the source.
  return veil(
    [width, height],
    `<defs><radialGradient id="r" cx="${width / 2}" cy="${height / 4}" r="${height * 0.7}" gradientUnits="userSpaceOnUse"><stop stop-color="#ffe08a" stop-opacity=".5"/><stop offset="1" stop-color="#ffe08a" stop-opacity="0"/></radialGradient></defs><path d="${beams}" fill="url(#r)"/>`,
  )
}

/** The flap of an envelope. */
export const flap = veil([600, 640], '<path d="M0 0h600v96Q300 236 0 96z" fill="#fff" opacity=".12"/>')

/** A phone's screen, as somebody sees it who is shown where to tap. */
const screen = (content: string) =>
  veil(
    [480, 300],
    `<rect x="3" y="3" width="474" height="320" rx="32" fill="#f7f8fa" stroke="#cfd5dd" stroke-width="6"/>${content}`,
  )

/**
 * `screen` draws its frame 320 high in a box of 300, so the lower edge is cut off and the phone
 * seems to go on. Later shapes cover earlier ones, so the white sheet must come before its tiles.
 * The tinted tile, its plus and the words under it are all centred on 217; the grey tiles sit 110
 * to either side.
 */
export const menuOfApp = () =>
  screen(`<rect x="330" y="30" width="116" height="44" rx="22" fill="#fff" stroke="#cfd5dd" stroke-width="3"/><path d="M364 52h.1M388 52h.1M412 52h.1" stroke="#1f2328" stroke-width="11" stroke-linecap="round"/>
<rect x="36" y="104" width="408" height="150" rx="20" fill="#fff"/><rect x="186" y="124" width="62" height="62" rx="16" fill="#ffe3d8"/><path d="M217 140v30M202 155h30" stroke="#f5533a" stroke-width="6" stroke-linecap="round"/>
<g fill="#e6eaf0"><rect x="76" y="124" width="62" height="62" rx="16"/><rect x="296" y="124" width="62" height="62" rx="16"/></g><text x="217" y="220" font-size="22" ${FONT} fill="#1f2328">添加至我的小程序</text>`)

/**
 * Uses the same cut-off frame as `menuOfApp`. Four circles stand 100 apart from 92, and only the
 * first has colour and a plus, so the eye goes there; the grey shapes merely fill the screen.
 */
export const listOfApps = () =>
  screen(`<path d="m222 30 18 16 18-16" fill="none" stroke="#aeb6c2" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/><text x="104" y="88" font-size="22" ${FONT} fill="#51565e">我的小程序</text>
<circle cx="92" cy="156" r="40" fill="#f5533a"/><path d="M92 136v40M72 156h40" stroke="#fff" stroke-width="7" stroke-linecap="round"/><g fill="#e6eaf0"><circle cx="192" cy="156" r="40"/><circle cx="292" cy="156" r="40"/><circle cx="392" cy="156" r="40"/></g>
<path d="M36 236h408" stroke="#e6eaf0" stroke-width="4"/><rect x="36" y="256" width="260" height="24" rx="12" fill="#e6eaf0"/>`)

/** Somebody who answers. */
export const service = veil(
  [320, 240],
  `<g stroke-width="6" stroke-linejoin="round"><path d="M36 40h170v104H112l-36 34v-34H36z" fill="#fff" stroke="#aeb6c2"/><path d="M150 96h134v86h-30v28l-32-28h-72z" fill="#ffe3d8" stroke="#ff9272"/></g><path d="M82 92h.1M120 92h.1M190 140h.1M216 140h.1M242 140h.1" stroke="#ff9272" stroke-width="13" stroke-linecap="round"/>`,
)

/**
 * The circles name no centre, so they lie round 0 0 and only their lower right quarters fall
 * inside the box. Their opacities build up where they overlap: .3 in the outer band, .58 in the
 * next, and .79 in the innermost.
 */
export const corner = veil(
  [200, 200],
  '<g fill="#fff"><circle r="190" opacity=".3"/><circle r="126" opacity=".4"/><circle r="62" opacity=".5"/></g>',
)

/** The paper of a coupon. */
export const paper = (color: string) =>
  veil(
    [335, 185],
    `<path fill="${color}" d="M0 0h335v185H0z"/><g fill="#fff" opacity=".45"><circle cx="20" cy="176" r="62"/><circle cx="226" cy="6" r="44"/></g>`,
    'xMidYMid slice',
  )

/** Lies over the colour of the coupon's kind. */
export const sheen = veil(
  [200, 168],
  '<g fill="#fff" opacity=".16"><circle cx="14" cy="12" r="66"/><circle cx="188" cy="160" r="48"/></g>',
  'xMidYMid slice',
)
