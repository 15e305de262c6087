import type { CommMode } from '#contract/Communication'
import { preferencesOf } from './commPrefs'
import { constants } from './constants'
import { hasBegun, isActive, type Person } from './person'
import { statusOf } from './statuses'

type Reach = 'now' | 'later' | 'never'

/** Whether the program is open to somebody on a day; "later" is for who has yet to begin, or whose organisation has yet to go live. */
export function openingOf(person: Person, date?: string): Reach {
  const status = statusOf(person.EmployerID, date).CurrentStatus?.Status
  if (!isActive(person, date) || status === constants.OrganizationStatus.Inactive) return 'never'
  return status && hasBegun(person, date) ? 'now' : 'later'
}

/**
 * Whether news and reminders reach somebody by this channel on a day. What people need is sent without this question: the
 * invitation, a reset code, a changed address, a confirmation, money.
 */
export const reachOf = (person: Person, mode: CommMode, date?: string): Reach =>
  preferencesOf(person)[0]!.types[mode]?.curSetting?.value === 'off' ? 'never' : openingOf(person, date)
