import { reactive } from 'vue'

declare module '#framework/root' {
  interface Root {
    /** The side menu's width in pixels. */
    menuwidth?: number
  }
}

/** The side menu of the phone's frame. */
export const sideMenu = reactive({
  open: false,
  /** Whether a finger can draw it open; its button always can. */
  draggable: true,
})
