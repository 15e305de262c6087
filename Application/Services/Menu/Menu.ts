import type { MenuItem } from '#contract/Menu'

/** Loads the signed-in context and knows the menu. */
export interface Menu {
  get(menuName: string): Promise<void>
  getHighestPriorityStateName(): string | null
  redirectToHighestPriorityState(): void
  getMenuItemByStateName(stateName: string): MenuItem | null
}

declare module '#framework/modules' {
  interface Services {
    Menu: Menu
  }
}
