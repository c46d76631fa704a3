import { reactive } from 'vue'
import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import type { StoredFile } from '@/common/requests'

/** As the back end stores it; of a picture in an old record only the address may be known. */
type PictureFile = Partial<StoredFile> & { file_path: string }

const isLocal = (path: string) => path.startsWith('blob:') || path.includes('_capacitor_file_')

export interface Picture {
  /** Where it is shown from: the phone, or the back end for one that lay there before. */
  path: string
  file?: PictureFile
  state: 'waiting' | 'sending' | 'stored' | 'failed'
  upload?: Promise<void>
}

/**
 * The pictures of a form, in the order in which they were chosen. `PictureList` draws them.
 *
 *     data: () => ({ photos: pictureUploads(3) }),
 *     const files = await this.photos.finish()
 */
export class PictureUploads {
  list: Picture[] = []

  constructor(
    readonly most: number,
    /** False: the pictures stay on the phone until the form is sent. */
    readonly atOnce: boolean,
  ) {}

  /** Whether any is on its way. */
  get busy() {
    return this.list.some(({ state }) => state === 'sending')
  }

  get room() {
    return Math.max(0, this.most - this.list.length)
  }

  /** Addresses, local ones for what is not stored yet. */
  get paths() {
    return this.list.map(({ path, file }) => file?.file_path ?? path)
  }

  /** Those that are stored already, as records hold them. */
  get files(): PictureFile[] {
    return this.list.flatMap(({ file }) => file ?? [])
  }

  /** Their ids, as most forms send them. */
  get ids(): Numeric[] {
    return this.files.flatMap(({ file_id: id }) => id ?? [])
  }

  /** Starts with the pictures of a record; some may still lie on the phone when a form opens again. */
  open(files: PictureFile[]) {
    this.list = files.map((file) => {
      const path = file.file_path
      return isLocal(path) ? { path, state: 'waiting' } : { path, file, state: 'stored' }
    })
  }

  add(paths: string[]) {
    const before = this.list.length
    this.list.push(...paths.slice(0, this.room).map((path): Picture => ({ path, state: 'waiting' })))
    if (this.atOnce) for (const picture of this.list.slice(before)) this.send(picture)
  }

  remove(picture: Picture) {
    this.list = this.list.filter((one) => one !== picture)
  }

  /** Once at a time. The person has been told why when it fails, and may try again. */
  send(picture: Picture) {
    if (picture.state === 'sending' || picture.state === 'stored') return picture.upload
    picture.state = 'sending'
    picture.upload = app
      ._upLoad(picture.path)
      .then((file) => {
        picture.file = file
        picture.state = 'stored'
      })
      .catch(() => (picture.state = 'failed'))
      .then(() => undefined)
    return picture.upload
  }

  /**
   * The files of all pictures, once the last one is stored. What is not on its way yet is sent one after another; the
   * first that can't be uploaded ends the row.
   */
  async finish(): Promise<PictureFile[]> {
    for (const picture of this.list) if (picture.state === 'failed') picture.state = 'waiting'
    for (const picture of this.list) {
      if (picture.state === 'waiting' || picture.state === 'sending') await this.send(picture)
      if (picture.state === 'failed') throw new Error('A picture was not uploaded')
    }
    // Some may have been added meanwhile.
    if (this.list.some(({ state }) => state !== 'stored')) return this.finish()
    return this.files
  }
}

export const pictureUploads = (most = 9, { atOnce = true } = {}) => reactive(new PictureUploads(most, atOnce))
