import { expect, test } from 'vitest'
import { inkOf } from './colors'

const partsOf = (color: string) =>
  color.startsWith('#')
    ? color.match(/[\da-f]{2}/gi)!.map((part) => parseInt(part, 16))
    : color.match(/[\d.]+/g)!.map(Number)

const light = (parts: number[]) =>
  parts
    .map((part) => (part <= 10 ? part / 255 / 12.92 : ((part / 255 + 0.055) / 1.055) ** 2.4))
    .reduce((sum, part, i) => sum + part * [0.2126, 0.7152, 0.0722][i], 0)

test.each(['#ffd940', '#ff4444', '#f28243', '#00c8ff', '#07c160', '#ffffff', '#ff69b4', 'rgb(255, 204, 0)'])(
  'texts in %s can be read on white, on the grey of the pages and on the pale tint',
  (color) => {
    const own = partsOf(color)
    const grey = [244, 245, 247]
    const tint = grey.map((part, i) => part * 0.84 + own[i] * 0.16)
    const ink = light(partsOf(inkOf(color))) + 0.05
    for (const ground of [[255, 255, 255], grey, tint]) {
      expect((light(ground) + 0.05) / ink).toBeGreaterThanOrEqual(4.5)
    }
  },
)

test.each(['#285f51', '#333', '#1a237e'])('%s is dark enough and stays as it is', (color) => {
  expect(inkOf(color)).toBe(color)
})
