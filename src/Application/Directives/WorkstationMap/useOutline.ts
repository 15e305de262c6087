import { computed, reactive, shallowRef } from 'vue'
import { handle } from '#app/Services/Maps/handle'
import { isSamePlace, rounded } from '#app/Services/Maps/sight'
import type { LatLng } from '#contract/Places'

/** A place's one outline: drawn corner by corner, and changed by dragging them. The stored one stays until a new one is finished. */
export function useOutline(stored: () => LatLng[], onPolygonComplete: (polygon: LatLng[]) => void) {
  const drawn = shallowRef<LatLng[]>()
  const pulled = shallowRef<LatLng[]>()
  const corners = computed(() => drawn.value ?? stored())
  const pins = computed(() => corners.value.map((corner, index) => handle(`corner ${index}`, `Corner ${index + 1}`, corner)))
  const canFinish = computed(() => (drawn.value?.length ?? 0) >= 3)
  const indexOf = (id: string) => pins.value.findIndex((pin) => pin.id === id)
  const moved = (id: string, to: LatLng) => corners.value.with(indexOf(id), rounded(to))

  function finish() {
    if (!canFinish.value) return
    onPolygonComplete(drawn.value!)
    drawn.value = undefined
  }

  return reactive({
    pins,
    canFinish,
    shapes: computed(() => ({ outline: pulled.value ?? corners.value })),
    isDrawing: computed(() => !!drawn.value),
    has: (id: string) => indexOf(id) >= 0,
    begin: () => void (drawn.value = []),
    cancel: () => void (drawn.value = undefined),
    finish,

    /** A click on a corner that is there already closes the outline. */
    add(at: LatLng) {
      if (drawn.value?.some((corner) => isSamePlace(corner, at))) finish()
      else drawn.value &&= [...drawn.value, rounded(at)]
    },

    pull: (id: string, to: LatLng) => void (pulled.value = moved(id, to)),

    drop(id: string, to: LatLng) {
      pulled.value = undefined
      if (drawn.value) drawn.value = moved(id, to)
      else onPolygonComplete(moved(id, to))
    },
  })
}
