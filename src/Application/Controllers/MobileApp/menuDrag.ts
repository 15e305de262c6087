import { onBeforeUnmount, onMounted } from 'vue'
import { sideMenu } from '#app/Services/MobileUX/sideMenu'

/** From here on no finger draws the side menu open; its button still does. */
export function shutMenu() {
  onMounted(() => (sideMenu.draggable = false))
}

/** The same, until this screen is left. */
export function keepMenuShut() {
  shutMenu()
  onBeforeUnmount(() => (sideMenu.draggable = true))
}
