import type { Directive } from 'vue'

/** Makes an element as high as it is wide, once. One without a width keeps the height of its own style. */
export const cssHeightSquare: Directive<HTMLElement> = {
  mounted(element) {
    setTimeout(() => {
      if (element.clientWidth > 0) element.style.height = `${element.clientWidth}px`
    })
  },
}
