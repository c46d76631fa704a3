/*
 * Checks the crop arithmetic: settleView keeps a view within bounds, cutOf turns it into the
 * picture's own pixels, and follow applies the fingers.
 */
import { expect, test } from 'vitest'
import { cutOf, follow, settleView } from './crop'

/**
 * The shorter side sets the least scale: 200 / 400 = 0.5.
 */
const wide = { width: 800, height: 400 }
const FRAME = 200

test('the frame starts on the middle of the picture, as much of it as fits', () => {
  const view = settleView({ x: 0, y: 0, scale: 0 }, wide, FRAME)
  expect(cutOf(view, wide, FRAME)).toEqual({ left: 200, top: 0, side: 400 })
})

// At scale 1 there is room for 300 pixels sideways and 100 up or down, so the view settles at 300,
// -100.
test('however far the picture is dragged, it fills the frame', () => {
  const view = settleView({ x: 9999, y: -9999, scale: 1 }, wide, FRAME)
  expect(cutOf(view, wide, FRAME)).toEqual({ left: 0, top: 200, side: 200 })
})

test('two fingers zoom around what lies under them', () => {
  const view = { x: 0, y: 0, scale: 1 }
  const [left, right] = [
    { x: 40, y: 0 },
    { x: 60, y: 0 },
  ]
  // The span grows from 20 to 40 around a middle that stays at 50.
  const after = [
    { x: 30, y: 0 },
    { x: 70, y: 0 },
  ]
  // What lay 50 pixels right of the picture's middle still does, at twice the size.
  expect(follow(view, [left, right], after)).toEqual({ x: -50, y: 0, scale: 2 })
  expect(follow(view, [left], [right])).toEqual({ x: 20, y: 0, scale: 1 })
})
