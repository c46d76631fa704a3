/** Where the goods of a picture stand: light on a wall, and a ground of their own. */
export interface Scene {
  /** Light and shade of the wall. */
  wall: [string, string]
  /** The ground, from the back to the front. */
  ground: [string, string]
  kind: 'table' | 'plinth' | 'water' | 'land'
  ink: string
}

const WOOD: Scene['ground'] = ['#d9a878', '#c08a58']
const scene = (kind: Scene['kind'], ink: string, wall: Scene['wall'], ground: Scene['ground']): Scene => ({
  kind,
  ink,
  wall,
  ground,
})

/** What stands in which scene; the first ones of a kind take turns. */
const SCENES: [motifs: string, scenes: Scene[]][] = [
  [
    '🍜🍚🍱🍲🥘🍛🍝🍳🥚🍤🍣🍙🐟🦐🦀🦞🌶️🥢🍢🍡🍗🍖🥩🍕🍔🌮🌯🥪🥞🧇🍞🥖🥐🥯🧀🌰🥜🫘🧅🧄🥔🍠🍿🥟🥠🥡🦪🍘🍥🐔🦆☕🍯🥃🍺🍶🍷🫕',
    [
      scene('table', '#5b3517', ['#fdf4e6', '#f0d9b8'], WOOD),
      scene('table', '#5b2c1c', ['#fbeee6', '#efcdb9'], ['#c9906a', '#a9704a']),
      scene('table', '#4d3a1d', ['#f7f2e4', '#e4d7b6'], ['#dcb88a', '#c39a67']),
    ],
  ],
  [
    '🍵🫖🍃🌿🪴🌱🥬🥒🥦🎍🎋🍐🍏🥝🟢🍀🌲🌳🥗🫛🌾🥑🍈',
    [
      scene('table', '#2f4a2a', ['#f3f7e8', '#d3e0bd'], ['#d8bd8b', '#bd9c66']),
      scene('plinth', '#2f4a2a', ['#eef5ea', '#c9dec3'], ['#f2f7ee', '#b9d2b1']),
    ],
  ],
  [
    '💐🌷🌸🌹🌺🌼🌻🪷🍰🧁🎂🍓🍒🍑💄💅💇💆🧖🧴🎀💍👗👠👛🍨🍦🍩🍪🍫🍬🍭🍮🫐🍇',
    [
      scene('plinth', '#7a2e42', ['#fff3f1', '#f8d3d3'], ['#fff1ef', '#f0bfc2']),
      scene('plinth', '#6b2f4f', ['#fdf2f6', '#f1cfdf'], ['#fdf0f5', '#e5b6cc']),
      scene('plinth', '#7a3c26', ['#fff5ec', '#fbd9c4'], ['#fff3e9', '#f2c1a5']),
    ],
  ],
  [
    '🍊🍋🥭🍍🍌🥥🍎🥤🧃🧋🍹🧊🌽🎈🎠🎡🎢🧸🪀🎁🎉🎊🧺🪅🧩',
    [
      scene('plinth', '#6d3c07', ['#fff8e3', '#ffe0a0'], ['#fff6dd', '#f8cd7c']),
      scene('plinth', '#6d3307', ['#fff4e6', '#ffd3a6'], ['#fff1e0', '#f6bb83']),
    ],
  ],
  [
    '⛵🚤🛶🛥️🚢🏄🏊🚣🌊🐳🐬⛴️🛟🏖️',
    [scene('water', '#0f4560', ['#e9f7fd', '#a5dbf2'], ['#7cc7e4', '#2f93bd'])],
  ],
  [
    '🏯🏞️🗻⛰️🏔️🏕️⛺🚌🚲🚗🚕🚆🚄🗺️🌅🌄🌉🏙️🏛️⛩️🎒🐑🐼🦌🐶🐱🦁🐘🏡🏠🌴🌈☀️⛅🌤️🌦️🌧️☁️🥾🧗🚶🏃🚴🎣🪁',
    [
      scene('land', '#23502c', ['#eaf6fb', '#b9e0ee'], ['#a8d18b', '#6fae62']),
      scene('land', '#5c3a17', ['#fff3df', '#fbd0a0'], ['#c4c987', '#8fa55a']),
    ],
  ],
  [
    '🏨🛏️🛁♨️🕯️🌙🎬🍾🎞️📽️🎭🎤🏮🧨🧧🎄🎟️🎫👑💎',
    [
      scene('plinth', '#5a1f1c', ['#fdeee9', '#f3bfb2'], ['#fbe6df', '#dc9687']),
      scene('plinth', '#3a2f63', ['#f3f0fb', '#d3cbee'], ['#f2effa', '#b9addf']),
    ],
  ],
  [
    '🧹🧽🧼🫧🧺🚿💧❄️🪣🧊🩺💊🦷🥛🪥🛋️',
    [
      scene('plinth', '#155049', ['#effaf7', '#c2e6dc'], ['#f3fbf9', '#a7d6c9']),
      scene('plinth', '#1c4a6b', ['#f0f8fd', '#c7e2f3'], ['#f3fafe', '#acd0e7']),
    ],
  ],
  [
    '🏺🪑🪚🎨🧵🧶📚📒🪵🔨🤲🔥📜🎻🎸✂️🖼️☔🧘',
    [scene('plinth', '#4a3826', ['#f8f3ec', '#e2d3c0'], ['#f6efe5', '#cdb799'])],
  ],
]

const STUDIO = [
  scene('plinth', '#28384d', ['#f5f7fa', '#d3dbe6'], ['#f8fafc', '#bac5d4']),
  scene('plinth', '#35405c', ['#f4f5fb', '#d2d7ea'], ['#f6f7fc', '#b9c0da']),
]

const withoutForm = (motif: string) => motif.replaceAll('\u{fe0f}', '')
const BY_MOTIF = new Map(
  SCENES.flatMap(([motifs, scenes]) =>
    [...new Intl.Segmenter().segment(motifs)].map(({ segment }) => [withoutForm(segment), scenes] as const),
  ),
)

/** The same motif always stands in the same scene. */
export const sceneOf = (motif: string) => {
  const scenes = BY_MOTIF.get(withoutForm(motif)) ?? STUDIO
  return scenes[(motif.codePointAt(0) ?? 0) % scenes.length]
}
