/*
 * Turns the state of the location permissions into a pair of success and fatal, or into nothing
 * once the help screen is open. `askForLocation` works out the device's bucket and hands over to
 * `pass`, which reads the status and then requests, explains or gives up. A request for the
 * background that succeeds starts another pass with a higher attempt, so the status is read
 * afresh. Once location itself is granted, the precise check has the last word.
 */
import type { PermissionStatus } from '#contract/deviceLocation'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { readDeviceInformation } from '#platform/device'
import { locationPermissions as permissions } from '#platform/location-permissions'
import { bucketOf, refusals, restricted } from './texts'

/** Nothing: the help screen has taken the caller's place. */
type Result = Promise<[success: boolean, fatal: boolean] | undefined>

/** A platform that answers without deciding would be asked for ever. */
const mostRequests = 3

/** Asks for what is missing, in the order that the device demands. */
export async function askForLocation(needsAlways: boolean, attempt: number): Result {
  try {
    const bucket = bucketOf(await readDeviceInformation())
    // Without this `await` a rejection inside `pass` would get past the `catch`, and the help
    // screen would not open. Below Android 10, and on iOS, `needsAlways` is dropped: 9 > 9 is
    // false.
    return await pass(bucket, needsAlways && bucket > 9, attempt)
  } catch (error) {
    utility.Error(error)
    return help()
  }
}

async function pass(bucket: number, needsAlways: boolean, attempt: number): Result {
  // Ends the flow before any status is read, so the precise check is skipped as well.
  if ((await permissions.isAvailable()) && !needsAlways) return [true, false]
  const precise = () => CheckAndRequestHighAccuracy(bucket, needsAlways)
  const requestAlways = async () => ((await RequestLocation(needsAlways)) ? pass(bucket, needsAlways, attempt + 1) : undefined)

  switch (mayAskAgain(await permissions.status(), bucket, attempt === 0)) {
    case 'granted':
      return precise()
    case 'grantedWhenInUse':
      if (!needsAlways) return precise()
      // A second pass that still finds only the foreground granted would ask the same again, so
      // the settings are the way on.
      return attempt === 0 ? requestAlways() : leadToSettings(bucket)
    case 'restricted':
      await alert(restricted, bucket)
      await help('restricted')
      return [false, true]
    case 'denied':
    case 'deniedAlways':
      return leadToSettings(bucket)
    case 'deniedOnce':
    case 'notRequested': {
      if (attempt >= mostRequests) return help('permissiondenied')
      if (bucket === 0) return requestAlways()
      const allTheTime = await AndroidPreRequest()
      // Three answers are told apart: undefined means that help is already open, false that only
      // the foreground is granted, true that the background is too. A plain test for falsy would
      // send a refusal on to another request.
      if (allTheTime === undefined) return undefined
      return allTheTime || !needsAlways ? precise() : requestAlways()
    }
    default:
      return help()
  }
}

/** From Android 11 on, what was granted for one time only is later reported as refused for good, and can be asked for all the same. */
const mayAskAgain = (status: PermissionStatus, bucket: number, isFirst: boolean) =>
  bucket === 11 && isFirst && status === 'deniedAlways' ? 'notRequested' : status

/** True where another pass follows. */
async function RequestLocation(needsAlways: boolean) {
  const answer = await permissions.request('always')
  if (answer === 'granted' || answer === 'deniedOnce') return true
  if (answer === 'grantedWhenInUse') return !needsAlways || help('permissionwheninuse')
  return help(answer.startsWith('denied') ? 'permissiondenied' : undefined)
}

/** Android grants the background only to who has the foreground. True: it has both already. */
async function AndroidPreRequest() {
  const answer = await permissions.request('whenInUse')
  if (answer.startsWith('granted')) return answer === 'granted'
  return help(answer.startsWith('denied') ? 'permissiondenied' : undefined)
}

async function CheckAndRequestHighAccuracy(
  bucket: number,
  needsAlways: boolean,
  deniedAlwaysAfterOneAttempt = false,
  requests = 0,
): Result {
  if (bucket === 0) return [true, false]
  const status = mayAskAgain(await permissions.preciseStatus(), bucket, !deniedAlwaysAfterOneAttempt)
  if (status === 'granted') return [true, false]
  if (status === 'grantedWhenInUse') return [!needsAlways, needsAlways]
  // Where the background is not needed, a refusal gives [false, false]: no success, but not fatal
  // either.
  if (status.startsWith('denied')) return [false, needsAlways]
  if (requests >= mostRequests) return help()
  // Once a request was answered with `deniedAlways`, the next read must take that status as final.
  // Otherwise bucket 11 would turn it back into `notRequested` and ask again.
  return CheckAndRequestHighAccuracy(bucket, needsAlways, (await permissions.requestPrecise()) === 'deniedAlways', requests + 1)
}

async function leadToSettings(bucket: number): Result {
  await alert(refusals[bucket]?.body, bucket)
  // The result does not wait for the settings to open, and a rejection is only logged.
  permissions.openSettings().catch(utility.Error)
  return [false, true]
}

const alert = (text: string | undefined, bucket: number) =>
  new Promise<void>((closed) => service('UI').ShowAlert(text, refusals[bucket]?.title, closed))

async function help(reason?: 'permissiondenied' | 'permissionwheninuse' | 'restricted') {
  await service('PageServ').GoTo('nolocation', reason && { [reason]: true })
  return undefined
}
