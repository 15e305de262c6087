import { ref, watch } from 'vue'
import { bindToScreen } from '#framework/lifetime'

/** What closes each thing that lies over the screen, the uppermost last. */
const layers = new Set<() => unknown>()

/** Puts something on top, until the returned function is called. */
export function addLayer(close: () => unknown) {
  layers.add(close)
  return () => void layers.delete(close)
}

/** While it is open, something lies over the screen: the phone's Back closes it first, unless that screen is hidden. */
export function useLayer(isOpen: () => boolean, close: () => unknown) {
  const isShown = ref(true)
  bindToScreen({ shown: () => (isShown.value = true), hidden: () => (isShown.value = false) })
  watch(
    () => isShown.value && isOpen(),
    (open, _, onCleanup) => open && onCleanup(addLayer(close)),
    { immediate: true },
  )
}

/** Closes what lies on top; false when nothing does. */
export function closeTopLayer() {
  const close = [...layers].at(-1)
  close?.()
  return !!close
}
