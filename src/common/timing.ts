/** Limits on how often a function runs. */

type Timer = ReturnType<typeof setTimeout>

export const pause = (wait: number) => new Promise((resolve) => setTimeout(resolve, wait))

/**
 * At most one run per window of `wait`: at once with `leading`, at the window's end with `trailing`, with the
 * arguments of the latest call.
 */
export const throttle = <Args extends unknown[]>(
  run: (...args: Args) => void,
  wait: number,
  { leading = true, trailing = true } = {},
) => {
  let timer: Timer | undefined
  let waiting: Args | undefined
  const open = () => {
    timer = setTimeout(() => {
      timer = undefined
      if (!waiting) return
      const args = waiting
      waiting = undefined
      // The run opens a window of its own; without a leading run it closes quietly.
      open()
      run(...args)
    }, wait)
  }
  return (...args: Args) => {
    if (timer === undefined && leading) {
      open()
      run(...args)
      return
    }
    if (trailing) waiting = args
    if (timer === undefined) open()
  }
}

/** One run, `wait` after the last call of a burst, or at its first call with `immediate`. */
export const debounceNew = <Args extends unknown[]>(
  run: (...args: Args) => void,
  wait: number,
  immediate = false,
) => {
  let timer: Timer | undefined
  return (...args: Args) => {
    const runsNow = immediate && timer === undefined
    clearTimeout(timer)
    timer = setTimeout(() => {
      timer = undefined
      if (!immediate) run(...args)
    }, wait)
    if (runsNow) run(...args)
  }
}

let pending: Timer | undefined

/** Called on every event with a new function: only the last of a burst runs. */
export const debounce = (wait: number, run: () => void) => {
  clearTimeout(pending)
  pending = setTimeout(run, wait)
}

/** Runs once the person has seen what stands now. */
export const afterFrame = (run: () => void) => {
  if (document.hidden) setTimeout(run)
  else requestAnimationFrame(() => setTimeout(run))
}

export const frameShown = () => new Promise<void>(afterFrame)
