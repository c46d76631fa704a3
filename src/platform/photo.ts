/** As a file, for drawing: browsers don't export a canvas with a picture that came from another site. */
export const loadImage = async (picture: Blob) => {
  const image = new Image()
  const address = URL.createObjectURL(picture)
  try {
    await new Promise((resolve, reject) => {
      image.onload = resolve
      image.onerror = () => reject(new Error('image:fail'))
      image.src = address
    })
  } finally {
    URL.revokeObjectURL(address)
  }
  return image
}

const LONGEST_SIDE = 4096

/** The first bytes of pictures that may hold a place, and the type in which they are saved again. */
const PICTURES: [head: RegExp, type: string][] = [
  [/^(\xff\xd8\xff|.{4}ftyp(hei|hev|mif1|msf1|avi)|II\*\0|MM\0\*)/s, 'image/jpeg'],
  [/^\x89PNG/, 'image/png'],
  [/^RIFF.{4}WEBP/s, 'image/webp'],
]
/** PNG and WebP pictures without any of these hold no place, and stay as they are. */
const NOTES = /eXIf|EXIF|XMP |adobe\.xmp|Raw profile type/
/** The first bytes of films; some older ones have no `ftyp`. */
const FILM = /^.{4}(ftyp|moov|mdat|wide|free|skip)/s

const redraw = async (file: Blob, type: string) => {
  const image = await loadImage(file)
  const scale = Math.min(1, LONGEST_SIDE / Math.max(image.width, image.height))
  const sheet = document.createElement('canvas')
  Object.assign(sheet, { width: Math.round(image.width * scale), height: Math.round(image.height * scale) })
  sheet.getContext('2d')!.drawImage(image, 0, 0, sheet.width, sheet.height)
  const photo = await new Promise<Blob | null>((resolve) => sheet.toBlob(resolve, type, 0.9))
  // iPhones have little memory for canvases; this frees it at once.
  sheet.width = 0
  return photo
}

/**
 * Phones write into photos and films where they were taken, which nobody else should learn. A photo is drawn anew,
 * which keeps only what can be seen. Gives `null` for a photo that this browser can't draw.
 */
export const withoutPlace = async (file: Blob) => {
  const start = String.fromCharCode(...new Uint8Array(await file.slice(0, 12).arrayBuffer()))
  const [, type = ''] = PICTURES.find(([head]) => head.test(start)) ?? []
  if (type === 'image/jpeg' || (type && NOTES.test(await file.text())))
    return redraw(file, type).catch(() => null)
  return FILM.test(start) ? (await import('./film')).withoutNotes(file) : file
}
