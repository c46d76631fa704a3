import { saveImage, type SaveResult } from '@/platform/media'

/** What the person is to hear: how many were saved, or why the first of the others was not. */
export interface SavedPictures {
  count: number
  failure: string
}

const reason = (result: SaveResult, address: string, place: number) => {
  if (result === 'denied') return '请先打开相册权限'
  return `第${place}图片${address}${result === 'missing' ? '获取' : '保存'}失败`
}

/**
 * Saves pictures one after the other: phones and browsers drop some when all come at once. One that fails keeps none
 * of the others back, but whoever refuses the album is asked no further.
 */
export const savePictures = async (addresses: string[], save = saveImage): Promise<SavedPictures> => {
  const outcome: SavedPictures = { count: 0, failure: '' }
  for (const [index, address] of addresses.entries()) {
    if (!address) continue
    const result = await save(address).catch((): SaveResult => 'failed')
    if (result === 'saved') outcome.count += 1
    else outcome.failure ||= reason(result, address, index + 1)
    if (result === 'denied') break
  }
  return outcome
}
