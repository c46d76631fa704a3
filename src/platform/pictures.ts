/**
 * Browsers fetch `loading="lazy"` pictures inside a scrolling part only when they can be seen already. This fetches
 * them more than a screen earlier. Gives the function that ends it.
 */
export const fetchPicturesAhead = (scroller: HTMLElement) => {
  const near = new IntersectionObserver(
    (entries) => {
      for (const { isIntersecting, target } of entries) {
        if (!isIntersecting) continue
        near.unobserve(target)
        ;(target as HTMLImageElement).loading = 'eager'
      }
    },
    { root: scroller, rootMargin: '150% 0px' },
  )
  const watch = (part: Element) => {
    if (part.matches('img[loading=lazy]')) near.observe(part)
    for (const picture of part.querySelectorAll('img[loading=lazy]')) near.observe(picture)
  }
  const growth = new MutationObserver((changes) => {
    for (const { addedNodes } of changes)
      for (const node of addedNodes) if (node instanceof Element) watch(node)
  })
  watch(scroller)
  growth.observe(scroller, { childList: true, subtree: true })
  return () => {
    near.disconnect()
    growth.disconnect()
  }
}
