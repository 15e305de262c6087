import { service } from '#framework/modules'

/** Whom staff acted as must not reach into the next sign-in. */
export function forgetActedAs() {
  for (const cookie of ['ai', 'ao', 'ap']) service('KvCookies').remove(cookie)
}
