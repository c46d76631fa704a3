import { expect, test, vi } from 'vitest'
import type { SaveResult } from '@/platform/media'
import { savePictures } from './savePictures'

test.each<[string[], Record<string, SaveResult | 'throws'>, object, number]>([
  [['poster', 'a', 'b'], {}, { count: 3, failure: '' }, 3],
  // The poster is still being made: its place is counted, but nothing is saved.
  [['', 'a', 'b'], { b: 'missing' }, { count: 1, failure: '第3图片b获取失败' }, 2],
  [['p', 'a', 'b'], { a: 'throws', b: 'missing' }, { count: 1, failure: '第2图片a保存失败' }, 3],
  [['p', 'a', 'b'], { p: 'denied' }, { count: 0, failure: '请先打开相册权限' }, 1],
])('saving %j, of which %j', async (addresses, trouble, outcome, tries) => {
  const save = vi.fn(async (address: string): Promise<SaveResult> => {
    const result = trouble[address] ?? 'saved'
    if (result === 'throws') throw new Error('no room')
    return result
  })
  expect(await savePictures(addresses, save)).toEqual(outcome)
  expect(save).toHaveBeenCalledTimes(tries)
})
