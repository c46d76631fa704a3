/** Writes each request and the time that it took into the console, but no parameters: they hold the login. */
let isOn = false

export const startDebugging = () => {
  if (isOn || typeof PerformanceObserver !== 'function') return
  isOn = true
  new PerformanceObserver((list) => {
    for (const { name, duration } of list.getEntries()) {
      const { pathname, searchParams } = new URL(name)
      console.debug(searchParams.get('s') ?? pathname, `${Math.round(duration)} ms`)
    }
  }).observe({ type: 'resource' })
}
