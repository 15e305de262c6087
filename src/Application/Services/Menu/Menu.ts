import type { MenuItem, MenuKey, RootData } from '#contract/Menu'
import type { StateName } from '#contract/states'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { requestAside } from '../MobileUnifyAPI/aside'
import { forgetBadges } from './badges'
import { takeContext } from './context'

/** Loads the signed-in context and knows the menu. */
export interface Menu {
  /** Completes once the reply has been handled, whatever it was. With `aside`, what shows stays if the call fails. */
  get(menuName: MenuKey, options?: { aside?: boolean }): Promise<void>
  /** Empties the context and the menu when the member has signed out. */
  forget(): void
  /** The state where the console starts. */
  getHighestPriorityStateName(): StateName | null
  redirectToHighestPriorityState(): void
  getMenuItemByStateName(stateName: string): MenuItem | null
}

declare module '#framework/modules' {
  interface Services {
    Menu: Menu
  }
}

export function createMenu(): Menu {
  return { get, forget, getHighestPriorityStateName, redirectToHighestPriorityState, getMenuItemByStateName }
}

async function get(menuName: MenuKey, { aside = false } = {}): Promise<void> {
  const reply = await (aside ? requestAside('Menu', { key: menuName }) : service('UnifyAPI').Request('Menu', { key: menuName }))
  if (reply?.success && reply.payload) {
    takeContext(reply.payload)
    return
  }
  if (reply?.message && (await wantsToTryAgain(reply.message))) await get(menuName)
}

let question: Promise<boolean | undefined> | undefined

/** One question, however many loads were refused together. */
function wantsToTryAgain(message: string) {
  question ??= service('UI')
    .Confirm(`${message} Do you want to try again?`, 'Your program could not be loaded')
    .finally(() => (question = undefined))
  return question
}

function forget() {
  if (root.RootData) root.RootData = {}
  root.menu = undefined
  root.menuIndividual = undefined
  root.menuActivityIcon = undefined
  forgetBadges()
}

/** The entries in the order in which the menu shows them, each followed by its sub-entries. */
function* entries(menu: RootData['menu'] = []): Generator<{ item: MenuItem; shownOnWeb: boolean }> {
  for (const item of menu.flatMap((group) => group.items)) {
    const shownOnWeb = item.ShowOnWeb === true
    yield { item, shownOnWeb }
    for (const sub of item.items ?? []) yield { item: sub, shownOnWeb }
  }
}

function getHighestPriorityStateName() {
  let best: MenuItem | undefined
  for (const { item, shownOnWeb } of entries(root.menu)) {
    if (!shownOnWeb || item.DefaultStatePriority == null) continue
    if (!best || item.DefaultStatePriority < best.DefaultStatePriority!) best = item
  }
  return best?.StateName || null
}

function redirectToHighestPriorityState() {
  const state = getHighestPriorityStateName()
  if (state) void navigation.go(state)
}

function getMenuItemByStateName(stateName: string) {
  for (const { item } of entries(root.menu)) if (item.StateName === stateName) return item
  return null
}
