import { computed, onActivated, onDeactivated, onScopeDispose, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'

interface ScreenBar {
  title: string
  /** The screen stands alone: no bar, and so neither menu nor help. */
  hidden: boolean
  /** The menu's button stands where others have the one that leads back. */
  menu?: boolean
  /** What the button that leads back does, in place of one step. */
  back?: () => void
}

const ofScreen = shallowRef<() => ScreenBar>()

/** What the frame's bar shows of the screen in view. */
export const screenBar = computed<ScreenBar>(() => ofScreen.value?.() ?? { title: '', hidden: false })

/** Names the screen in the frame's bar while it shows. For the set-up of a screen's template. */
export function useTitle(title: MaybeRefOrGetter<string>, { hidden = false, menu = false, back }: Partial<ScreenBar> = {}) {
  const own = () => ({ title: toValue(title), hidden, menu, back })
  const leave = () => {
    if (ofScreen.value === own) ofScreen.value = undefined
  }
  onActivated(() => (ofScreen.value = own))
  onDeactivated(leave)
  onScopeDispose(leave)
}
