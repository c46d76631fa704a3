/** To draw it: as a file it can't spoil the export, as a picture of another site would. */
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

/** How pictures begin that may tell the place, whatever they are called, and as what they are drawn anew. */
const PICTURES: [head: RegExp, type: string][] = [
  [/^(\xff\xd8\xff|.{4}ftyp(hei|hev|mif1|msf1|avi)|II\*\0|MM\0\*)/s, 'image/jpeg'],
  [/^\x89PNG/, 'image/png'],
  [/^RIFF.{4}WEBP/s, 'image/webp'],
]
/** What is no photo has none of these, as a rule, and stays as it is. */
const NOTES = /eXIf|EXIF|XMP |adobe\.xmp|Raw profile type/
/** How films of phones begin; some older ones have no `ftyp`. */
const FILM = /^.{4}(ftyp|moov|mdat|wide|free|skip)/s

const redraw = async (file: Blob, type: string) => {
  const image = await loadImage(file)
  const scale = Math.min(1, LONGEST_SIDE / Math.max(image.width, image.height))
  const sheet = document.createElement('canvas')
  Object.assign(sheet, { width: Math.round(image.width * scale), height: Math.round(image.height * scale) })
  sheet.getContext('2d')!.drawImage(image, 0, 0, sheet.width, sheet.height)
  const photo = await new Promise<Blob | null>((resolve) => sheet.toBlob(resolve, type, 0.9))
  // iPhones have little room for canvases, and free it late.
  sheet.width = 0
  return photo
}

/**
 * Photos and films carry the place where they were taken. Redrawn, a photo only shows it; a film loses its notes. Nothing
 * for a photo that this browser can't draw.
 */
export const withoutPlace = async (file: Blob) => {
  const start = String.fromCharCode(...new Uint8Array(await file.slice(0, 12).arrayBuffer()))
  const [, type = ''] = PICTURES.find(([head]) => head.test(start)) ?? []
  if (type === 'image/jpeg' || (type && NOTES.test(await file.text())))
    return redraw(file, type).catch(() => null)
  return FILM.test(start) ? (await import('./film')).withoutNotes(file) : file
}
