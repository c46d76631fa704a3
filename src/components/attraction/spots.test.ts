/*
 * Checks the distances, badges, pictures, tags and films of scenic spots, with numbers given as
 * such and as strings.
 */
import { expect, test } from 'vitest'
import type { Numeric } from '@/common/records'
import type { Spot } from './api'
import { badgeOf, fileOf, mainPicture, tagsOf, wayText } from './spots'

// 1234 / 1000 is 1.234 and rounds to 1.23; turning the rounded text back into a number drops its
// zeros, so 2000 gives 2km, not 2.00km.
test.each<[Numeric | undefined, string]>([
  [1234, '1.23km'],
  ['1500', '1.5km'],
  [2000, '2km'],
  [0, '0km'],
  ['3.2公里', '3.2公里'],
  [undefined, ''],
])('a way of %s reads "%s"', (distance, text) => expect(wayText(distance)).toBe(text))

test.each<[Partial<Spot>, string]>([
  [{ type: '1', star_level: 5 }, '直营'],
  [{ type: '0', star_level: '5' }, '5A'],
  [{ type: 0, star_level: 1 }, 'A'],
  [{}, 'A'],
])('%o wears "%s"', (spot, badge) => {
  // The empty jiameng_text lets type 0 fall through to the grade, as a spot without a type does.
  expect(badgeOf({ id: 1, ...spot }, { zhiying_text: '直营', jiameng_text: '' })).toBe(badge)
})

test('pictures, tags and films are found in each of their forms', () => {
  const [wide, plain] = [{ file_path: 'wide.jpg' }, { file: { file_path: 'plain.jpg' } }]
  expect(mainPicture({ id: 1, zhu_image: [wide], image: [plain] })).toBe('wide.jpg')
  expect(mainPicture({ id: 1, zhu_image: [], image: [plain] })).toBe('plain.jpg')
  expect(tagsOf({ tag: '夜景,,免费' })).toEqual(['夜景', '免费'])
  expect(tagsOf({ tag: ['夜景', ''] })).toEqual(['夜景'])
  expect([fileOf({ id: 1, file: [wide] }), fileOf({ id: 1, file: wide }), fileOf({ id: 1 })]).toEqual([
    wide,
    wide,
    {},
  ])
})
