import { shallowRef } from 'vue'
import { broadcast, on } from '#framework/events'
import { every } from '#framework/timers'

export interface Tab {
  /** Its place in the tab set. */
  index: number
  defaultWeb?: boolean
  defaultMobile?: boolean
  /** Shows only while `show` says so; any other tab always shows. */
  dynamic?: boolean
  /** False hides the tab on the phone. */
  showOnMobile?: boolean
  /** The value of the screen that must be there before `show` can answer. */
  waitForVarOnScope?: string
  show?: () => boolean
}

/** A screen with tabs; each has a lower-case name, which may also stand in the address. */
export interface TabScreen {
  tablist: Record<string, Tab>
  /** The index of the open tab. */
  active: number
  /** Only one tab shows, so that there is nothing to choose. */
  singleTab?: boolean
}

/** Decides which tabs of a screen show, and which one opens. */
export interface UITabs {
  /** Announces its decision as `activeTabSet`, once all that the tabs wait for is there. */
  setTabs(screen: TabScreen, requested?: string | null): void
  /** The answer of a tab's condition holds until the next decision or navigation. */
  show(screen: TabScreen | undefined, name: string): boolean
  invalidateCache(name: string): void
  /** The screen is gone: nothing is waited for any more. */
  release(screen: TabScreen): void
}

declare module '#framework/modules' {
  interface Services {
    UITabs: UITabs
  }
}

declare module '#framework/events' {
  interface Events {
    activeTabSet: []
    /** The staff's tools have been switched on or off. */
    showAdminToolsUpdated: []
  }
}

const onPhone = () => Environment.purpose === 'mobile'

export function createUITabs(): UITabs {
  const answers = new Map<Tab, { name: string; shows: boolean }>()
  const waits = new Map<TabScreen, () => void>()
  /** Templates look again when it changes. */
  const decisions = shallowRef(0)
  const forgetAnswers = () => {
    answers.clear()
    decisions.value++
  }
  on('showAdminToolsUpdated', forgetAnswers)
  on('viewEnter', forgetAnswers)

  const tabs: UITabs = {
    setTabs(screen, requested) {
      forgetAnswers()
      tabs.release(screen)
      if (!Object.values(screen.tablist).some((tab) => tab.dynamic && tab.waitForVarOnScope)) return decide(screen, requested)
      const look = () => {
        if (Object.values(screen.tablist).some((tab) => tab.dynamic && isMissing(screen, tab))) return
        tabs.release(screen)
        decide(screen, requested)
      }
      waits.set(screen, every(200, look))
    },

    show(screen, name) {
      void decisions.value
      const tab = screen?.tablist?.[name]
      if (!screen || !tab || (onPhone() && tab.showOnMobile === false)) return false
      if (!tab.dynamic) return true
      if (isMissing(screen, tab)) return false
      const answer = answers.get(tab) ?? { name, shows: !!tab.show?.() }
      answers.set(tab, answer)
      return answer.shows
    },

    invalidateCache(name) {
      for (const [tab, answer] of answers) if (answer.name === name) answers.delete(tab)
      decisions.value++
    },

    release(screen) {
      waits.get(screen)?.()
      waits.delete(screen)
    },
  }
  return tabs

  function decide(screen: TabScreen, requested?: string | null) {
    const shown = Object.entries(screen.tablist).filter(([name]) => tabs.show(screen, name))
    const byDefault = Object.values(screen.tablist).findLast((tab) => tab.defaultWeb || (onPhone() && tab.defaultMobile))
    const open = shown.find(([name]) => name === requested) ?? shown.find(([, tab]) => tab === byDefault) ?? shown[0]
    if (open) screen.active = open[1].index
    screen.singleTab = shown.length === 1
    broadcast('activeTabSet')
  }
}

const isMissing = (screen: TabScreen, { waitForVarOnScope }: Tab) =>
  !!waitForVarOnScope && ((screen as unknown as Record<string, unknown>)[waitForVarOnScope] ?? undefined) === undefined
