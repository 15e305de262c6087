import { onDeactivated, reactive, ref, shallowReactive } from 'vue'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'

const underWay = forTheRun(() => {
  const names = shallowReactive(new Set<string>())
  on('contextBegins', () => names.clear())
  return names
})

/**
 * In a screen's set-up, for something that has been sent and is not answered yet. It outlasts its screen: whoever goes back and
 * opens the same form again would otherwise send it a second time.
 */
export function useUnderWay(nameNow: () => string) {
  const beganHere = ref(false)
  onDeactivated(() => (beganHere.value = false))
  return reactive({
    get isOn(): boolean {
      return underWay.has(nameNow())
    },
    /** It began before the member came here. */
    get isEarlier(): boolean {
      return underWay.has(nameNow()) && !beganHere.value
    },

    /** Gives what ends it. */
    begin() {
      const name = nameNow()
      const lasts = noteContext()
      underWay.add(name)
      beganHere.value = true
      return () => void (lasts() && underWay.delete(name))
    },
  })
}
