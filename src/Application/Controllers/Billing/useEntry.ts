import { reactive, watch } from 'vue'
import { service } from '#framework/modules'

/** A bank account or a card while it is typed, and its token. */
export function useEntry<Fields extends object, Entry extends Fields & { ErrorMessage: string }>(
  blank: () => Fields,
  start: Entry,
  tokenFor: (entry: Entry) => Promise<{ token?: string; refusal?: string }>,
) {
  const entry = reactive(start) as Entry
  const typed = () => (Object.keys(blank()) as (keyof Fields)[]).map((field) => entry[field])
  /** Kept until the entry changes: a save that is repeated with a new token would connect a second account. */
  let token: string | undefined
  watch(typed, () => (token = undefined), { flush: 'sync' })

  return {
    entry,
    isBegun: () => typed().some((value) => (value ?? '') !== ''),
    empty: () => void Object.assign(entry, blank(), { ErrorMessage: '' }),
    /** Nothing after a refusal, which the entry's `ErrorMessage` then tells. */
    async token() {
      entry.ErrorMessage = ''
      if (token) return token
      const answer = await service('UI').masked(() => tokenFor(entry))
      entry.ErrorMessage = answer.refusal ?? ''
      return (token = answer.token)
    },
  }
}
