import { isSame } from '#app/Services/Forms/changes'
import { menuKey } from '#app/Services/Portal/context'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { RootData } from '#contract/Menu'
import { onReturn } from '#framework/lifetime'
import { root } from '#framework/root'
import { takeContext } from './context'

/** For a screen about what the signed-in context holds, such as the organisation: somebody may have changed it meanwhile. */
export function renewContextAtReturn() {
  // A new context makes other parts load again, which may hold something typed.
  const show = (now: RootData) => void (isSame(now, root.RootData) || takeContext(now))
  const context = useLoad('Menu', { params: () => ({ key: menuKey() }), show })
  onReturn(() => void context.refresh())
}
