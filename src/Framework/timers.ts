import { bindToScreen } from './lifetime'

/** Repeats `action`. In a screen it rests while the screen is hidden and ends with it. */
export function every(milliseconds: number, action: () => void) {
  let id: ReturnType<typeof setInterval> | undefined
  let stopped = false
  const rest = () => {
    clearInterval(id)
    id = undefined
  }
  const run = () => {
    if (!stopped) id ??= setInterval(action, milliseconds)
  }
  const stop = () => {
    stopped = true
    rest()
  }
  run()
  bindToScreen({ shown: run, hidden: rest, ended: stop })
  return stop
}

/** Runs `action` once, later. In a screen the wait rests while the screen is hidden and ends with it. */
export function after(milliseconds: number, action: () => void) {
  let id: ReturnType<typeof setTimeout> | undefined
  let left = milliseconds
  let startedAt = 0
  let over = false
  const rest = () => {
    if (id === undefined) return
    clearTimeout(id)
    id = undefined
    left -= Date.now() - startedAt
  }
  const run = () => {
    if (over || id !== undefined) return
    startedAt = Date.now()
    id = setTimeout(() => {
      over = true
      action()
    }, left)
  }
  const stop = () => {
    over = true
    clearTimeout(id)
  }
  run()
  bindToScreen({ shown: run, hidden: rest, ended: stop })
  return stop
}
