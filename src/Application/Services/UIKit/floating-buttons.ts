import { shallowReactive } from 'vue'
import { on } from '#framework/events'
import type { FloatingButton } from './UI'

export interface FloatingButtonOptions {
  /** An icon of the app's set. */
  icon: string
  color: string
  /** Read to those who don't see the icon. */
  label: string
  onClick?: () => void
  /** What the button opens above itself when it is tapped. */
  entries?: { label: string; icon?: string; image?: string; onClick: () => void }[]
}

export type OpenFloatingButton = FloatingButton & FloatingButtonOptions & { visible: boolean }

/** The buttons over the current screen. */
export const floatingButtons = shallowReactive<OpenFloatingButton[]>([])

const hidingTime = 200

/** Puts a button over the screen; it goes with the next screen change. */
export function createFloatingButton(options: FloatingButtonOptions): FloatingButton {
  const button = shallowReactive<OpenFloatingButton>({
    ...options,
    visible: true,
    show() {
      button.visible = true
    },
    async hide() {
      button.visible = false
      await new Promise((resolve) => setTimeout(resolve, hidingTime))
    },
    remove() {
      off()
      const index = floatingButtons.indexOf(button)
      if (index >= 0) floatingButtons.splice(index, 1)
    },
  })
  const off = on('viewEnter', () => button.remove())
  floatingButtons.push(button)
  return button
}

export const createActionButton = (icon: string, color: string, onClick: () => void) =>
  createFloatingButton({ icon, color, onClick, label: 'Save' })
