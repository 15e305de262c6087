/*
 * Turns a tapped push into an activity added, a health pull or a screen opened. Action buttons are
 * dealt with first, then the target text in the push's data picks the branch. The isSameMember
 * check travels along with the tap, so that adding an activity or sending a report can still tell
 * whether somebody else has signed in since.
 */
import { attendanceRecorded } from '#contract/MobileApp'
import type { StateName } from '#contract/states'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { navigation, type Params } from '#framework/navigation'
import { isState } from '#framework/states'
import { backgroundLocation } from '#platform/background-location'
import type { PushTap } from '#platform/push-notifications'
import { addActivityToday } from './addActivityToday'
import { openAndReport } from './reportAtOnce'

/** Leads a tapped push to what it is about. */
export function routeTap({ actionId, notification }: PushTap, isSameMember = noteContext()) {
  const data = notification.data ?? {}
  // Outside Android a button other than the plain tap ends here, so 'dismiss' opens nothing. On
  // Android the action isn't looked at, and the target decides.
  if (!utility.IsAndroid() && actionId && actionId !== 'tap') {
    if (actionId === 'addactivitytoday') addActivityToday(data, isSameMember)
    return
  }
  if (notification.title === attendanceRecorded) void backgroundLocation.stop()
  const { TriggerFinish } = service('Notifications')
  const target = typeof data.target === 'string' ? data.target : ''
  // The health pulls are handed TriggerFinish; the other branch calls it itself, also when there
  // is no target.
  if (target === 'applehealth') service('HealthKit').Pull(TriggerFinish, false, true, true)
  else if (target === 'samsunghealth') service('SHealth').Pull(TriggerFinish, false, true, false, true)
  else {
    if (target) openTarget(target, isSameMember)
    TriggerFinish()
  }
}

function openTarget(target: string, isSameMember: () => boolean) {
  // Known states go first, so the 'app.' test below catches only names that are no state.
  // 'my-challenges' opens the list, while 'my-challenges/42' opens app.challenge with '42'.
  if (isState(target)) open(target)
  else if (target.includes('app.')) utility.Error(`A notification names no screen: ${target}`)
  else if (target === 'history') open('app.timeline')
  else if (target === 'challenge' || target === 'my-challenges') open('app.challenges')
  else if (target.includes('my-challenges/')) open('app.challenge', { challengeIDLong: target.slice('my-challenges/'.length) })
  else if (target.includes('self-report')) openAndReport(`/${target}`, isSameMember)
  else if (target.startsWith('surveys/')) void navigation.goToPath(`/${target}`)
  else if (target === 'checkin') open('app.addactivitydone')
  else service('PageServ').GoTo(target)
}

const open = (state: StateName, params?: Params) => void navigation.go(state, params)
