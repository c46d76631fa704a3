/**
 * MP4 and QuickTime files consist of boxes, which begin with their size and name and may hold others. The place where
 * a film was taken may stand in several of them, in different forms: so all notes are taken out.
 */
const HOLDERS = ['moov', 'trak', 'moof', 'traf']
const NOTES = ['udta', 'meta', 'uuid']

interface Box {
  name: string
  start: number
  /** Where its content begins. */
  content: number
  end: number
}

const readBox = async (film: Blob, start: number, limit: number): Promise<Box> => {
  const head = new DataView(await film.slice(start, start + 16).arrayBuffer())
  const name = String.fromCharCode(...new Uint8Array(head.buffer, 4, 4))
  const short = head.getUint32(0)
  const isLong = short === 1 && head.byteLength === 16
  // Older browsers can't read 64 bits at once.
  const size = isLong ? head.getUint32(8) * 2 ** 32 + head.getUint32(12) : short
  const ownPart = isLong ? 16 : 8
  // 0 means: up to the end of the file. A damaged size is taken for the same.
  const end = size < ownPart ? limit : Math.min(limit, start + size)
  return { name, start, content: Math.min(start + ownPart, end), end }
}

const findNotes = async (film: Blob, start = 0, limit = film.size): Promise<Box[]> => {
  const found: Box[] = []
  for (let at = start; at + 8 <= limit;) {
    const box = await readBox(film, at, limit)
    if (HOLDERS.includes(box.name)) found.push(...(await findNotes(film, box.content, box.end)))
    else if (NOTES.includes(box.name)) found.push(box)
    at = box.end
  }
  return found
}

/** The notes are overwritten, not cut out: the film's own tables know by their positions where its pictures are. */
export const withoutNotes = async (film: Blob) => {
  const parts: BlobPart[] = []
  let kept = 0
  for (const { start, content, end } of await findNotes(film)) {
    parts.push(
      film.slice(kept, start + 4),
      'free',
      film.slice(start + 8, content),
      new Uint8Array(end - content),
    )
    kept = end
  }
  return kept ? new Blob([...parts, film.slice(kept)], { type: film.type }) : film
}
