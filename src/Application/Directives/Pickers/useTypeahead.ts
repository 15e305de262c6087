import { shallowReactive, watch, type Ref } from 'vue'
import { after } from '#framework/timers'

export interface TypeaheadOptions<Choice> {
  nameOf(choice: Choice): string
  /** Gives the reason when it fails. */
  search(text: string): Promise<Choice[] | string>
  minLength: number
  /** A name that is typed whole chooses at once, not only when the field is left. */
  takesExact?: boolean
  /** The choice that a text is by itself, as an id. */
  literal?(text: string): Choice | undefined
}

/** A text that looks for its choice while it is typed. There is a choice only as long as the text names it. */
export function useTypeahead<Choice>(chosen: Ref<Choice | null | undefined>, options: TypeaheadOptions<Choice>) {
  const state = shallowReactive({
    text: '',
    /** Nothing while no list is open. */
    found: undefined as Choice[] | undefined,
    /** Why there is no list. */
    failure: '',
    loading: false,
    type,
    choose,
    close,
    leave,
  })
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
    state.failure = ''
    if (!chosen.value || !names(options.nameOf(chosen.value))) {
      const literal = options.literal?.(text.trim())
      if (literal || chosen.value) chosen.value = literal ?? null
    }
    if (text.trim().length >= options.minLength) cancelWait = after(300, () => void askWhileTyping())
  }

  async function askWhileTyping() {
    const exact = exactAmong(await ask())
    // The text may be the start of a longer name, and so stays as it is typed.
    if (exact && options.takesExact) chosen.value = exact
  }

  /** Takes the one choice that the text names. */
  async function leave() {
    const known = state.failure ? undefined : state.found
    close()
    if (chosen.value || state.text.trim().length < options.minLength) return
    const exact = exactAmong(known ?? (await ask()))
    if (exact) choose(exact)
  }

  function exactAmong(found: Choice[] = []) {
    const exact = found.filter((choice) => names(options.nameOf(choice)))
    return exact.length === 1 ? exact[0] : undefined
  }

  /** Gives nothing for a text that has changed meanwhile. */
  async function ask() {
    const run = asked
    state.loading = true
    const answer = await options.search(state.text.trim())
    if (run !== asked) return
    const [found, failure] = typeof answer === 'string' ? [[], answer] : [answer, '']
    Object.assign(state, { found, failure, loading: false })
    return found
  }
}
