import { ref, watchEffect } from 'vue'
import { on } from '#framework/events'
import type { Fact } from '../MobileUnifyAPI/staleAfter'

/** A grid that gives way to a form follows a fact once the form has closed: a failed load would lay its message over that of the save. */
export function refreshAfterEdit(grid: { refresh(): void }, fact: Fact, isEditing: () => boolean) {
  const isOld = ref(false)
  on(fact, () => (isOld.value = true))
  watchEffect(() => {
    if (!isOld.value || isEditing()) return
    isOld.value = false
    grid.refresh()
  })
}
