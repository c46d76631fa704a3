import { expect, test } from 'vitest'
import { layOutSquare } from './magicSquare'

const cell = (beginOver?: number, endStart?: number, place: Record<string, string> = {}) => ({
  data: { beginOver, endStart },
  style: { left: '140px', width: '140px', 'box-sizing': 'border-box', ...place },
})

test.each([
  [[cell(0, 1), cell(2, 3)], 50],
  [[{ data: { beginOver: 0, endStart: 3 }, style: {} }, cell(0, 0)], 25],
  [[cell()], 100],
  [[cell(0, 0, { top: '0px', height: '70px' }), cell(1, 2, { top: '70px', height: '140px' })], 75],
])('the height follows the rows that its cells span, and holds them all', (cells, height) => {
  const square = layOutSquare(cells, { model: 4, gap: 0, width: 375, edge: 10 })
  expect(square.height).toBe(height)
})

test('cells keep their place on a wider window, less the gap around them', () => {
  const place = (gap: number) =>
    layOutSquare([cell()], { model: 4, gap, width: 375, edge: 10 }).cells[0].style
  expect(place(0)).toEqual({ left: '187.5px', width: '187.5px', 'box-sizing': 'border-box' })
  expect(place(5)).toMatchObject({ left: '182.5px', width: '172.5px' })
})
