import { watch } from 'vue'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { sideMenu } from '#app/Services/MobileUX/sideMenu'
import { useLayer } from '#app/Services/UIKit/layers'

/** The add button makes room for the open menu, whose content is brought up to date. */
export function watchSideMenu() {
  useLayer(
    () => sideMenu.open,
    () => (sideMenu.open = false),
  )
  watch(
    () => sideMenu.open,
    (open) => {
      if (!open) return root.FAB?.show()
      void root.FAB?.hide()
      service('MobileUX').SetupMenu()
    },
  )
}
