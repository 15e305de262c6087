import { watch } from 'vue'
import type { LearnContentRecord } from '#contract/Learn'
import { navigation } from '#framework/navigation'

interface Parked {
  id: string
  /** Before the edits. */
  loaded: LearnContentRecord
  record: LearnContentRecord
  newImgUpload?: File | null
}

let parked: Parked | undefined

/** Keeps an item as it stands while its quiz is edited. Going anywhere else from there drops it, as leaving an editor does. */
export const park = (item: Parked) => void (parked = item)

export function unpark(id: string) {
  const item = parked
  parked = undefined
  return item?.id === id ? item : undefined
}

watch(
  () => navigation.current.name,
  (state) => ['workstation.surveys.edit', 'learn_content.item'].includes(state) || (parked = undefined),
)
