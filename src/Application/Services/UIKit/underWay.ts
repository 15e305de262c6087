import { onDeactivated, onScopeDispose, reactive, ref, shallowReactive, watch } from 'vue'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'
import { root } from '#framework/root'
import type { Draft } from './draft'

const { underWay, unsent } = forTheRun(() => {
  const underWay = shallowReactive(new Set<string>())
  /** What had been entered in forms that were left before they failed. */
  const unsent = new Map<string, unknown>()
  on('contextBegins', () => {
    underWay.clear()
    unsent.clear()
  })
  return { underWay, unsent }
})

/**
 * In a screen's set-up, for something that has been sent and is not answered yet. It outlasts its screen: whoever goes back and
 * opens the same form again would otherwise send it a second time.
 */
export function useUnderWay<Entries = void>(nameNow: () => string) {
  const beganHere = ref(false)
  let isLeft = false
  onDeactivated(() => (beganHere.value = false))
  onScopeDispose(() => (isLeft = true))
  return reactive({
    get isOn(): boolean {
      return underWay.has(nameNow())
    },
    /** It began before the member came here. */
    get isEarlier(): boolean {
      return underWay.has(nameNow()) && !beganHere.value
    },

    /**
     * Gives what ends it, after a failure with what had been entered: where the form has been left, the next one takes it over.
     * Until something is done the key of the `draft` goes on in each such form, also after a reload, when no reply tells what came of it.
     */
    begin(draft?: Draft) {
      const name = nameNow()
      const note = `underWay${root.RootData?.Individual?.EmployeeID} ${name}`
      if (draft) {
        draft.renew(sessionStorage.getItem(note) ?? draft.key)
        sessionStorage.setItem(note, draft.key)
      }
      const lasts = noteContext()
      underWay.add(name)
      beganHere.value = true
      return (entries?: Entries) => {
        if (!lasts()) return
        if (entries && draft) sessionStorage.setItem(note, draft.key)
        else sessionStorage.removeItem(note)
        if (entries && isLeft) unsent.set(name, entries)
        underWay.delete(name)
      }
    },

    /** What such a form has left unsent, whether it failed before this one was opened or fails now. */
    takeOver(take: (entries: Entries) => void) {
      const takeNow = () => {
        const entries = unsent.get(nameNow()) as Entries | undefined
        unsent.delete(nameNow())
        if (entries) take(entries)
      }
      watch(() => underWay.has(nameNow()), takeNow, { immediate: true })
    },
  })
}
