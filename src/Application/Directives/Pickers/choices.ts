import { shallowRef, watch } from 'vue'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'

type ListName = Extract<EndpointName, `Pickers\\${string}` | 'IndividualSearch'>

/** A picker stands in a form that must stay: in place of a list it may get the reason why there is none, and says it in its own place. */
export async function askChoices<Name extends ListName>(endpoint: Name, params: ParamsOf<Name>) {
  const reply = await requestAside(endpoint, params)
  return (reply?.success ? (reply.payload ?? []) : reply?.message || 'The search failed. Please try again.') as PayloadOf<Name> | string
}

/** The choices for the parameters as they are now. */
export function useChoices<Name extends ListName>(endpoint: Name, params: () => ParamsOf<Name>) {
  const choices = shallowRef<PayloadOf<Name>[number][]>([])
  const failed = shallowRef(false)
  watch(
    params,
    async (asked, _, onCleanup) => {
      let isLatest = true
      onCleanup(() => (isLatest = false))
      const found = await askChoices(endpoint, asked)
      if (!isLatest) return
      failed.value = typeof found === 'string'
      choices.value = typeof found === 'string' ? [] : found
    },
    { immediate: true },
  )
  return { choices, failed }
}

export const contains = (text: string, wanted: string) => text.toLowerCase().includes(wanted.trim().toLowerCase())

const mostTags = 20

/** With `allowNew` the typed text comes first, unless it is a tag already. */
export function tagChoices(tags: string[], typed: string, allowNew: boolean) {
  const text = typed.trim()
  const isNew = allowNew && !!text && !tags.some((tag) => tag.toLowerCase() === text.toLowerCase())
  return [...(isNew ? [text] : []), ...tags.filter((tag) => contains(tag, text))].slice(0, mostTags)
}
