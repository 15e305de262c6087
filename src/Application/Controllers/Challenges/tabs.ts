/*
 * Decides which tabs a challenge shows and tells the tab service when that set changes. One table
 * of conditions supplies the names, their order and their visibility.
 */
import { watch } from 'vue'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import { service } from '#framework/modules'
import { hasStandings, isBeforeStart, type ShownChallenge } from './record'
import { leadsAllTeams } from './rights'

/**
 * The order of the keys is the index of each tab, and screen.active is looked up by it.
 */
const conditions: Record<string, (challenge: ShownChallenge) => boolean> = {
  rules: ({ ShowRules }) => !!ShowRules,
  teams: (challenge) => challenge.Type === 'challenge' && (challenge.Joinable || isBeforeStart(challenge) || leadsAllTeams(challenge)),
  leaderboard: (challenge) => challenge.Type === 'challenge' && hasStandings(challenge),
  chat: ({ EnableChat, ChatIDLong }) => !!EnableChat && !!ChatIDLong,
}
const names = Object.keys(conditions)

/**
 * Without a record no tab shows.
 */
export const visibleTabs = (challenge: ShownChallenge | undefined) => names.filter((name) => challenge && conditions[name]!(challenge))

export const tabList = (challenge: () => ShownChallenge | undefined): TabScreen['tablist'] =>
  Object.fromEntries(names.map((name, index) => [name, { index, dynamic: true, show: () => visibleTabs(challenge()).includes(name) }]))

/** Tabs come and go with the record; the open one stays open as long as it is there. */
export function followTabs(screen: TabScreen & { challenge?: ShownChallenge }) {
  // Joined to a string, equal sets compare as equal; a fresh array would differ at each run and
  // reset the tabs needlessly.
  watch(
    () => visibleTabs(screen.challenge).join(),
    () => service('UITabs').setTabs(screen, names[screen.active]),
  )
}
