import { shallowReactive, watch, type Ref } from 'vue'
import { after } from '#framework/timers'

export interface TypeaheadOptions<Choice> {
  nameOf(choice: Choice): string
  search(text: string): Promise<Choice[]>
  minLength: number
  /** A name that is typed whole chooses too. */
  takesExact?: boolean
}

/** A text that looks for its choice while it is typed. There is a choice only as long as the text names it. */
export function useTypeahead<Choice>(chosen: Ref<Choice | null | undefined>, options: TypeaheadOptions<Choice>) {
  /** `found` is nothing while no list is open. */
  const state = shallowReactive({ text: '', found: undefined as Choice[] | undefined, loading: false, type, choose, close })
  let asked = 0
  let cancelWait = () => {}
  const names = (name: string) => state.text.trim().toLowerCase() === name.trim().toLowerCase()

  watch(
    () => chosen.value && options.nameOf(chosen.value),
    (name, before) => {
      // A choice that was typed over leaves the new text alone.
      if (name ? !names(name) : before && names(before)) state.text = name ?? ''
    },
    { immediate: true },
  )
  return state

  function close() {
    cancelWait()
    asked++
    Object.assign(state, { found: undefined, loading: false })
  }

  function choose(choice: Choice) {
    close()
    state.text = options.nameOf(choice)
    chosen.value = choice
  }

  function type(text: string) {
    close()
    state.text = text
    if (chosen.value && !names(options.nameOf(chosen.value))) chosen.value = null
    if (text.trim().length >= options.minLength) cancelWait = after(300, () => void ask(text.trim()))
  }

  async function ask(text: string) {
    const run = asked
    state.loading = true
    const found = await options.search(text)
    if (run !== asked) return
    Object.assign(state, { found, loading: false })
    const exact = options.takesExact && found.find((choice) => names(options.nameOf(choice)))
    // The text may be the start of a longer name, and so stays as it is typed.
    if (exact) chosen.value = exact
  }
}
