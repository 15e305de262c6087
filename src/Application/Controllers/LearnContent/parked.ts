import { shallowRef, watch } from 'vue'
import type { LearnContentRecord } from '#contract/Learn'
import { navigation } from '#framework/navigation'

interface Parked {
  id: string
  /** Before the edits. */
  loaded: LearnContentRecord
  record: LearnContentRecord
  newImgUpload?: File | null
}

/** An item as it stands, kept while its quiz is edited. Going anywhere else than to the library's list drops it, as leaving an editor does. */
export const parked = shallowRef<Parked>()

export function unpark(id: string) {
  const item = parked.value
  if (item?.id !== id) return undefined
  parked.value = undefined
  return item
}

watch(
  () => navigation.current.name,
  (state) => ['workstation.surveys.edit', 'learn_content', 'learn_content.item'].includes(state) || (parked.value = undefined),
)
