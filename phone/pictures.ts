import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { phoneManifest } from '../src/config/manifest.ts'
import { openBrowser } from '../scripts/openBrowser.ts'

/** Everything is drawn from `public/icon.svg`: a ground and a mark on it. */
const LOOKS = {
  /** The web icon, its corners rounded. */
  rounded: '',
  round: '.ground{rx:512px}',
  /** The phone rounds the corners itself. */
  square: '.ground{rx:0}',
  /** The mark alone, for Android's own shapes. */
  mark: '.ground{display:none} .mark{transform:scale(.72);transform-origin:center}',
  /** Android shows notification icons in one colour. */
  silhouette: '.ground{display:none} .mark{transform:scale(1.45);transform-origin:center}',
  /** Small, in the middle of a white screen. */
  launch: '.ground,.mark{transform:scale(.1);transform-origin:center}',
}

interface Picture {
  file: string
  size: number
  look: keyof typeof LOOKS
}

const { icons } = phoneManifest
const RES = 'android/app/src/main/res'
const ASSETS = 'ios/App/App/Assets.xcassets'

const androidPictures = (): Picture[] => [
  ...Object.entries(icons.android).flatMap(([density, size]): Picture[] => [
    { file: `${RES}/mipmap-${density}/ic_launcher.png`, size, look: 'rounded' },
    { file: `${RES}/mipmap-${density}/ic_launcher_round.png`, size, look: 'round' },
    { file: `${RES}/mipmap-${density}/ic_launcher_foreground.png`, size: size * 2.25, look: 'mark' },
  ]),
  ...Object.entries(icons.notification).map(([density, size]): Picture => ({
    file: `${RES}/drawable-${density}/ic_notification.png`,
    size,
    look: 'silhouette',
  })),
]

/** What stands in the icon set of the iOS project. */
const iosIcons = () =>
  [
    ...Object.entries(icons.iphone).map(([points, scales]) => ({ idiom: 'iphone', points, scales })),
    ...Object.entries(icons.ipad).map(([points, scales]) => ({ idiom: 'ipad', points, scales })),
    { idiom: 'ios-marketing', points: String(icons.store), scales: [1] },
  ].flatMap(({ idiom, points, scales }) =>
    scales.map((scale) => ({
      idiom,
      size: `${points}x${points}`,
      scale: `${scale}x`,
      filename: `icon-${Number(points) * scale}.png`,
      pixels: Number(points) * scale,
    })),
  )

const iosPictures = (): Picture[] => [
  ...iosIcons().map(({ filename, pixels }): Picture => ({
    file: `${ASSETS}/AppIcon.appiconset/${filename}`,
    size: pixels,
    look: 'square',
  })),
  { file: `${ASSETS}/Splash.imageset/splash.png`, size: 2732, look: 'launch' },
]

/** The machine's browser draws them all. */
export const drawPictures = async (project: string, icon: string) => {
  const write = (file: string, content: string | Buffer) => {
    mkdirSync(dirname(join(project, file)), { recursive: true })
    writeFileSync(join(project, file), content)
  }
  const writeSet = (name: string, images: object[]) =>
    write(
      `${ASSETS}/${name}/Contents.json`,
      JSON.stringify({ images, info: { author: 'xcode', version: 1 } }),
    )
  for (const name of ['AppIcon.appiconset', 'Splash.imageset']) {
    rmSync(join(project, ASSETS, name), { recursive: true })
  }
  writeSet(
    'AppIcon.appiconset',
    iosIcons().map(({ pixels: _, ...image }) => image),
  )
  writeSet('Splash.imageset', [{ idiom: 'universal', filename: 'splash.png' }])

  const browser = await openBrowser()
  try {
    const page = await browser.newPage()
    for (const { file, size, look } of [...androidPictures(), ...iosPictures()]) {
      await page.setViewportSize({ width: size, height: size })
      await page.setContent(
        `<style>body{margin:0} svg{display:block;width:100vw;height:100vh} ${LOOKS[look]}</style>${icon}`,
      )
      // The store refuses icons with an alpha channel.
      const omitBackground = look !== 'square' && look !== 'launch'
      write(file, await page.screenshot({ omitBackground }))
    }
  } finally {
    await browser.close()
  }
}
