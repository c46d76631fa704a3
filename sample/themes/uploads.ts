import { needUser, Refusal, type Routes } from '../backend.ts'

export const UPLOADS = '/sample/uploads/'

const MOST_BYTES = 10 * 1024 * 1024

/** Pictures that people send; the back end answers with a list of one. */
export const uploads: Routes = {
  'upload/image': (call) => {
    needUser(call)
    const { file, shop, origin = '' } = call
    if (!file || !/^image\/(png|jpeg|gif|webp|heic)$/.test(file.type)) throw new Refusal('请选择图片文件')
    if (file.bytes.length > MOST_BYTES) throw new Refusal('图片不能超过10M')
    const id = shop.uploads.push(file)
    return [{ file_id: id, file_path: `${origin}${UPLOADS}${id}` }]
  },
  'sample/upload': ({ params, shop }) => shop.uploads[Number(params.id) - 1],
}
