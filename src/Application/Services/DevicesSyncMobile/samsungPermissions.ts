import { service } from '#framework/modules'
import { shealth, type PermissionOptions, type Permissions } from '#platform/shealth'
import { pause } from './patience'

const notConnected = 'Health data service is not connected'

/** How long Samsung Health needs after its screen until it knows what was granted. */
const settleWait = 250

const refusal = (verb: string) =>
  `Your Samsung Health account does not have the correct permissions to allow this app to ${verb} your health data. ` +
  'Please check that your account is set up correctly in Samsung Health and restart this app.'

const missingOf = (held: Permissions): PermissionOptions => ({
  isSleepReadPermissionRequired: !held.hasSleepReadPermission,
  isExerciseReadPermissionRequired: !held.hasExerciseReadPermission,
  isStepDailyTrendReadPermissionRequired: !held.hasStepDailyTrendReadPermission,
})

const areAll = (held: Permissions) => !Object.values(missingOf(held)).includes(true)
const test = () => new Promise<Permissions>((resolve, reject) => shealth.isPermissionAcquired(missingOf({}), resolve, reject))

/** The read permissions for sleep, exercise and steps. Passes that come by themselves show the permission screen once in a run. */
export function createSamsungPermissions() {
  let wereRequested = false
  let isAsking = false
  let isSettling = false
  return { settle, isSettling: () => isSettling }

  /** Whether all three are held; nothing where the member has been told why that can't be said. */
  async function settle(firstTime: boolean) {
    let held: Permissions
    try {
      held = await test()
    } catch (message) {
      if (wereRequested || isAsking || message === notConnected) return false
      if (!(await ask({}, 'access'))) return undefined
      return firstTime && testAgain()
    }
    if (areAll(held)) return true
    if ((wereRequested || isAsking) && !firstTime) return false
    return (await ask(held, 'read')) ? testAgain() : undefined
  }

  /** Whether the permission screen showed. */
  async function ask(held: Permissions, verb: string) {
    isAsking = true
    const showed = await new Promise<boolean>((resolve) =>
      shealth.requestPermissions(
        missingOf(held),
        () => resolve(true),
        () => resolve(false),
      ),
    )
    isAsking = false
    wereRequested ||= showed
    if (!showed) service('UI').ShowAlert(refusal(verb))
    return showed
  }

  async function testAgain() {
    isSettling = true
    await pause(settleWait)
    isSettling = false
    return test().then(areAll, () => false)
  }
}
