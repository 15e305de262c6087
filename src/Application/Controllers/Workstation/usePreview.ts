import { computed, shallowReactive, watch } from 'vue'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'

/** The server's rendering of an editor's texts, of which there are none until its record has loaded. */
export function usePreview<Name extends EndpointName>(endpoint: Name, texts: () => ParamsOf<Name> | undefined) {
  const written = computed(() => JSON.stringify(texts()))
  let asked: string | undefined

  const load = useLoad(endpoint, {
    mask: false,
    params() {
      asked = written.value
      return texts()!
    },
    show(preview) {
      if (asked === written.value) Object.assign(vm, { preview, freshContent: false })
    },
  })
  const vm = shallowReactive({
    load,
    /** A text was edited since the preview was made. */
    freshContent: false,
    preview: undefined as PayloadOf<Name> | undefined,
    refreshPreview: load.load,
  })

  watch(
    written,
    (now, before) => {
      if (before) vm.freshContent = true
      else if (now && Object.values(texts()!).some(Boolean)) void load.load()
    },
    { immediate: true },
  )
  return vm
}
