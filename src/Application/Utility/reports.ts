import { local } from '#app/Apps/Local'
import { deviceInformation } from '#platform/device'
import { reportAction, reportError, type Attributes } from '#platform/monitoring'

function attributes(extra: object | null): Attributes {
  if (Environment.purpose !== 'mobile') return { extra }
  const { platform, model, version } = deviceInformation() ?? {}
  return { platform, model, deviceVersion: version, appVersion: local.CurrentVersion, extra }
}

/** Tells the monitoring service what happened. Never give it a password, a signature or the session's cookies. */
export function log(action: string, msg: string, extra: object | null = null) {
  try {
    reportAction(action, { message: msg, ...attributes(extra) })
  } catch (failure) {
    reportFailure(failure)
  }
}

function reportFailure(failure: unknown) {
  try {
    reportError(failure)
  } catch {
    console.error(failure)
  }
}

/** Tells the monitoring service what went wrong. The same care as for `log` holds. */
export function error(error: unknown, extra: object | null = null) {
  try {
    reportError(error, attributes(extra))
  } catch (failure) {
    console.error(failure)
  }
}

export const isAndroid = () => Environment.purpose === 'mobile' && deviceInformation()?.platform === 'android'
