import { defineComponent, h, shallowRef, type Component } from 'vue'
import LoadFailed from '#partials/kit/load-failed'

/** A part whose code comes when it is first drawn. If the file doesn't come, "Try Again" stands in its place, and serves all of its kind. */
export function lazyPart<Part extends Component>(load: () => Promise<{ default: Part }>, failedTitle?: string) {
  const part = shallowRef<Component>()
  const hasFailed = shallowRef(false)

  async function fetchCode() {
    hasFailed.value = false
    try {
      part.value ??= (await load()).default
    } catch {
      hasFailed.value = true
    }
  }

  return defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      void fetchCode()
      return () => (part.value ? h(part.value, attrs, slots) : hasFailed.value && h(LoadFailed, { title: failedTitle, onRetry: fetchCode }))
    },
  }) as unknown as Part
}
