import { menuKey } from '#app/Services/Portal/context'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { onReturn } from '#framework/lifetime'
import { takeContext } from './context'

/** For a screen about what the signed-in context holds, such as the organisation: somebody may have changed it meanwhile. */
export function renewContextAtReturn() {
  const context = useLoad('Menu', { params: () => ({ key: menuKey() }), show: takeContext })
  onReturn(() => void context.refresh())
}
