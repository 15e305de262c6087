let isPressed = false
const waiting: (() => void)[] = []
let end: ReturnType<typeof setTimeout>

function release() {
  clearTimeout(end)
  isPressed = false
  waiting.splice(0).forEach((change) => change())
}

window.addEventListener(
  'pointerdown',
  () => {
    clearTimeout(end)
    isPressed = true
  },
  true,
)
window.addEventListener('pointercancel', release, true)
// A context menu or a native list keeps the end of its press to itself.
window.addEventListener('keydown', release, true)
// The click comes after this, on some phones a moment later; a press that was drawn away has none.
window.addEventListener(
  'pointerup',
  () => {
    clearTimeout(end)
    end = setTimeout(release, 400)
  },
  true,
)
// Before the button's own listener, which may send what was typed.
window.addEventListener('click', release, true)

/**
 * For what leaving a field changes on the page: a press that leaves it lands first. The button would otherwise move
 * away from under the finger.
 */
export function afterRelease(change: () => void) {
  if (isPressed) waiting.push(change)
  else change()
}
