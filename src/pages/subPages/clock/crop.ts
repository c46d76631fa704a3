/** A picture under a square frame; lengths in pixels of the screen unless they say otherwise. */

export interface Size {
  width: number
  height: number
}

/** From the middle of the frame. */
export interface Point {
  x: number
  y: number
}

/** Where the middle of the picture lies, and how many pixels of the screen one of its own takes. */
export interface View extends Point {
  scale: number
}

const MOST_ZOOM = 8

const between = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** The picture fills the frame wherever it is moved to. */
export const settleView = ({ x, y, scale: wanted }: View, { width, height }: Size, frame: number): View => {
  const least = frame / Math.min(width, height)
  const scale = between(wanted, least, least * MOST_ZOOM)
  const [roomX, roomY] = [(width * scale - frame) / 2, (height * scale - frame) / 2]
  return { scale, x: between(x, -roomX, roomX), y: between(y, -roomY, roomY) }
}

const middleOf = ([first, second = first]: Point[]) => ({
  x: (first.x + second.x) / 2,
  y: (first.y + second.y) / 2,
})

const spanOf = ([first, second]: Point[]) => (second ? Math.hypot(first.x - second.x, first.y - second.y) : 1)

/** One finger moves the picture, two zoom it too: what lies under them stays there. */
export const follow = (view: View, before: Point[], after: Point[]): View => {
  const [from, to] = [middleOf(before), middleOf(after)]
  const zoom = spanOf(after) / (spanOf(before) || 1)
  return {
    scale: view.scale * zoom,
    x: to.x + (view.x - from.x) * zoom,
    y: to.y + (view.y - from.y) * zoom,
  }
}

/** What the frame shows, in the picture's own pixels. */
export const cutOf = ({ x, y, scale }: View, { width, height }: Size, frame: number) => {
  const side = frame / scale
  return { left: width / 2 - x / scale - side / 2, top: height / 2 - y / scale - side / 2, side }
}
