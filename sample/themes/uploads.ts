import type { Shop } from '../shop.ts'
import { needUser, Refusal, themeMemory, type Routes, type Theme, type UploadedFile } from '../theme.ts'

export const UPLOADS = '/sample/uploads/'

export const memory = themeMemory(() => ({ files: [] as UploadedFile[] }))

/** An uploaded picture for use inside another one; other addresses stay as they are. */
export const uploadedData = (shop: Shop, url: string) => {
  const file = url.includes(UPLOADS) && memory(shop).files[Number(url.split(UPLOADS)[1]) - 1]
  return file ? `data:${file.type};base64,${file.bytes.toString('base64')}` : url
}

const MEGABYTE = 1024 * 1024

/** Pictures and films that people send; the back end answers with a list of one. */
const routes: Routes = {
  'upload/image': (call) => {
    needUser(call)
    const { file, shop, origin = '' } = call
    const isFilm = /^video\/(mp4|webm|quicktime)$/.test(file?.type ?? '')
    if (!file || !(isFilm || /^image\/(png|jpeg|gif|webp|heic)$/.test(file.type))) {
      throw new Refusal('请选择图片文件')
    }
    const most = isFilm ? 50 : 10
    if (file.bytes.length > most * MEGABYTE) throw new Refusal(`文件不能超过${most}M`)
    const id = memory(shop).files.push(file)
    return [{ file_id: id, file_path: `${origin}${UPLOADS}${id}` }]
  },
  'sample/upload': ({ params, shop }) => memory(shop).files[Number(params.id) - 1],
}

export default { routes } satisfies Theme
