import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { pictureUploads } from './pictureUploads'

afterEach(() => void vi.restoreAllMocks())

test('pictures keep the order of choosing, however they arrive, and a failed one alone is sent again', async () => {
  const answers: Record<string, { arrive: () => void; fail: () => void }> = {}
  const upload = vi.spyOn(app, '_upLoad').mockImplementation(
    (path) =>
      new Promise((resolve, reject) => {
        answers[path] = { arrive: () => resolve({ file_id: path, file_path: `${path}.jpg` }), fail: reject }
      }),
  )
  const photos = pictureUploads(3)
  photos.add(['a', 'b', 'c', 'one too many'])
  expect([photos.busy, photos.room, upload.mock.calls.length]).toEqual([true, 0, 3])
  const first = photos.finish()
  answers.c.arrive()
  answers.b.fail()
  answers.a.arrive()
  await expect(first).rejects.toThrow()
  expect([photos.busy, photos.ids]).toEqual([false, ['a', 'c']])

  const second = photos.finish()
  answers.b.arrive()
  expect((await second).map((file) => file.file_id)).toEqual(['a', 'b', 'c'])
  expect(upload).toHaveBeenCalledTimes(4)
})
