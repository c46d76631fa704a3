import { needUser, Refusal, themeMemory, type Routes, type Theme, type UploadedFile } from '../theme.ts'

export const UPLOADS = '/sample/uploads/'

export const memory = themeMemory(() => ({ files: [] as UploadedFile[] }))

const MOST_BYTES = 10 * 1024 * 1024

/** Pictures that people send; the back end answers with a list of one. */
const routes: Routes = {
  'upload/image': (call) => {
    needUser(call)
    const { file, shop, origin = '' } = call
    if (!file || !/^image\/(png|jpeg|gif|webp|heic)$/.test(file.type)) throw new Refusal('请选择图片文件')
    if (file.bytes.length > MOST_BYTES) throw new Refusal('图片不能超过10M')
    const id = memory(shop).files.push(file)
    return [{ file_id: id, file_path: `${origin}${UPLOADS}${id}` }]
  },
  'sample/upload': ({ params, shop }) => memory(shop).files[Number(params.id) - 1],
}

export default { routes } satisfies Theme
