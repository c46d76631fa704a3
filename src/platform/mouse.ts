const FAR_ENOUGH = 5

let start: { x: number; y: number; target: Element; strip?: HTMLElement; left: number } | undefined
let isDragging = false

const stripOf = (target: Element) => {
  for (let part: Element | null = target; part; part = part.parentElement) {
    if (part.scrollWidth > part.clientWidth && /auto|scroll/.test(getComputedStyle(part).overflowX))
      return part as HTMLElement
  }
}

const touch = (type: string, { clientX, clientY, screenX, screenY }: MouseEvent) => {
  if (!start) return
  const finger = { identifier: 1, target: start.target, clientX, clientY, screenX, screenY }
  const touches = type === 'touchend' ? [] : [finger]
  const event = new Event(type, { bubbles: true, cancelable: true })
  start.target.dispatchEvent(
    Object.assign(event, { touches, targetTouches: touches, changedTouches: [finger] }),
  )
}

/**
 * On a computer, dragging with the mouse does what a finger does on a phone: it scrolls strips, and pulls carousels
 * and pages.
 */
export const listenToMouse = () => {
  addEventListener('mousedown', (event) => {
    const target = event.target as Element
    isDragging = false
    if (event.button || target.closest('input, textarea, select, video, audio')) return
    const strip = stripOf(target)
    start = { x: event.clientX, y: event.clientY, target, strip, left: strip?.scrollLeft ?? 0 }
    touch('touchstart', event)
  })

  addEventListener('mousemove', (event) => {
    if (!start) return
    const { x, y, strip, left } = start
    isDragging ||= Math.hypot(event.clientX - x, event.clientY - y) > FAR_ENOUGH
    if (!isDragging) return
    getSelection()?.removeAllRanges()
    if (strip) strip.scrollLeft = left - (event.clientX - x)
    touch('touchmove', event)
  })

  addEventListener('mouseup', (event) => {
    touch('touchend', event)
    start = undefined
  })

  // The end of a drag is no click.
  addEventListener(
    'click',
    (event) => {
      if (isDragging) event.stopPropagation()
      isDragging = false
    },
    true,
  )

  // Otherwise the browser would drag a picture or a link out of the page.
  addEventListener('dragstart', (event) => event.preventDefault())
}
