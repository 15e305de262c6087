import { h, render, type AppContext, type VNodeChild } from 'vue'

/** Draws what a function gives, elements and components of the app among it, into a cell. */
export const vueCell = (context: AppContext, content: (params: never) => VNodeChild) =>
  class VueCell {
    private readonly element = document.createElement('div')

    init(params: object) {
      this.element.className = 'grid-content'
      this.draw(params)
    }

    getGui() {
      return this.element
    }

    refresh(params: object) {
      this.draw(params)
      return true
    }

    destroy() {
      render(null, this.element)
    }

    private draw(params: object) {
      const vnode = h((props: object) => content({ ...props } as never), params)
      vnode.appContext = context
      render(vnode, this.element)
    }
  }
