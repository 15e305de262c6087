import type { CommMode } from '#contract/Communication'
import { day } from '../tools/dates'
import { preferencesOf } from './commPrefs'
import { constants } from './constants'
import { hasBegun, isActive, type Person } from './person'
import { statusOf } from './statuses'

/**
 * Whether invitations, news and reminders reach somebody by this channel on a day; "later" is for who has yet to begin, or
 * whose organisation has yet to go live. What people need is sent without this question: a reset code, a changed address, a
 * confirmation, money.
 */
export function reachOf(person: Person, mode: CommMode, date = day(0)): 'now' | 'later' | 'never' {
  const status = statusOf(person.EmployerID, date).CurrentStatus?.Status
  const isOff = preferencesOf(person)[0]!.types[mode]?.curSetting?.value === 'off'
  if (isOff || !isActive(person, date) || status === constants.OrganizationStatus.Inactive) return 'never'
  return status && hasBegun(person, date) ? 'now' : 'later'
}
