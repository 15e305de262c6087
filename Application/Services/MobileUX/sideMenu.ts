import { reactive } from 'vue'

/** The side menu of the phone's frame. */
export const sideMenu = reactive({
  open: false,
  /** Whether a finger can draw it open; its button always can. */
  draggable: true,
})
